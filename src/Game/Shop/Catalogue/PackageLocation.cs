using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>Which packs the shop shows to whom. What the settings leave out is as it stands here.</summary>
public sealed record PackageLocation(Audience?[]? Audiences)
{
    static readonly string[] all =
    [
        "coinfree", "coinfreevideo", "weeklyoffer", "eventoffer", "starter", "noadspecial",
        "legendary", "master", "super", "mega", "giant", "packcoin2", "noad",
    ];

    static readonly string[] some = ["coinfree", "weeklyoffer", "starter", "noadspecial", "legendary", "master", "super", "packcoin2"];

    static readonly Audience[] builtIn =
    [
        new("NonPurchaser", some, all),
        new("Purchaser", some, all),
        new("StarterPurchaser", [.. some.Except(["starter", "noadspecial"])], [.. all.Except(["starter"])]),
    ];

    /// <summary>What the present player finds.</summary>
    public static (string[] Default, string[] More) Packs
    {
        get
        {
            var type = PurchasedSpendHistory.IsEmpty ? "NonPurchaser" : SpecialOfferController.DidBuyBeginner ? "StarterPurchaser" : "Purchaser";
            var usual = Array.Find(builtIn, audience => audience.AudienceType == type)!;
            var set = ConfigLoader.Read<PackageLocation>("BundleLocation")?.Audiences?.FirstOrDefault(audience => audience?.AudienceType == type);
            return (set?.Default ?? usual.Default!, set?.More ?? usual.More!);
        }
    }
}
