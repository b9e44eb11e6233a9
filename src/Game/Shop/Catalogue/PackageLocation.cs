using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>Which packs the shop shows to whom. What the settings leave out is as it stands here.</summary>
public sealed record PackageLocation(Audience?[]? Audiences)
{
    static readonly string[] some = ["weeklyoffer", "starter", "noadspecial", "coinfree", "packcoin2"];

    static readonly string[] all =
    [
        "weeklyoffer", "eventoffer", "starter", "noadspecial", "legendary", "giant", "mega", "super", "master",
        "coinfree", "coinfreevideo", "packcoin1", "packcoin2", "packcoin3", "packcoin4", "packcoin5", "packcoin6",
    ];

    static readonly Audience[] builtIn =
    [
        new("NonPurchaser", some, all),
        new("Purchaser", some, all),
        new("StarterPurchaser", ["weeklyoffer", "legendary", "coinfree", "packcoin2"], [.. all.Except(["starter"])]),
    ];

    /// <summary>What the present player finds.</summary>
    public static (string[] Default, string[] More) Packs
    {
        get
        {
            var usual = Array.Find(builtIn, audience => audience.AudienceType == Type)!;
            var set = ConfigLoader.ReadAll<PackageLocation>(FirebaseRemoteConfigMgr.BundleLocation, ShopJson.Default)
                .SelectMany(location => location.Audiences ?? []).OfType<Audience>().Where(audience => audience.AudienceType == Type)
                .Append(usual).ToList();
            return (set.First(audience => audience.Default is not null).Default!, set.First(audience => audience.More is not null).More!);
        }
    }

    static string Type => PurchasedSpendHistory.IsEmpty ? "NonPurchaser"
        : SpecialOfferController.DidBuyBeginner || PurchasedSpendHistory.DidBuy(Game.Current.Get<IStore>().Id(Pack.Beginner.Product))
            ? "StarterPurchaser"
        : "Purchaser";
}
