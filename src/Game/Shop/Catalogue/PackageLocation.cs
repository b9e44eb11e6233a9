using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>Selects the shop entries for each group of players, from the settings or from the defaults defined here.</summary>
public sealed record PackageLocation(Audience?[]? Audiences)
{
    static readonly string[] defaultEntries = ["weeklyoffer", "starter", "noadspecial", "coinfree", "packcoin2"];

    static readonly string[] moreEntries =
    [
        "weeklyoffer", "eventoffer", "starter", "noadspecial", "legendary", "giant", "mega", "super", "master",
        "coinfree", "coinfreevideo", "packcoin1", "packcoin2", "packcoin3", "packcoin4", "packcoin5", "packcoin6",
    ];

    static readonly Audience[] defaultAudiences =
    [
        new("NonPurchaser", defaultEntries, moreEntries),
        new("Purchaser", defaultEntries, moreEntries),
        new("StarterPurchaser", ["weeklyoffer", "legendary", "coinfree", "packcoin2"], [.. moreEntries.Except(["starter"])]),
    ];

    /// <summary>Names of the shop entries for the current player, not only of packs. More is shown instead of Default, not in addition.</summary>
    public static (string[] Default, string[] More) Packs
    {
        get
        {
            var defaultAudience = Array.Find(defaultAudiences, audience => audience.AudienceType == CurrentAudienceType)!;
            var audiences = ReadAudiences().Where(audience => audience.AudienceType == CurrentAudienceType).Append(defaultAudience).ToList();
            return (audiences.First(audience => audience.Default is not null).Default!, audiences.First(audience => audience.More is not null).More!);
        }
    }

    /// <summary>Logs groups of players and shop entries in the settings that do not exist.</summary>
    public static void WarnUnknownNames()
    {
        const string path = $"{FirebaseRemoteConfigMgr.BundleLocation}.Audiences";
        string[] types = [.. defaultAudiences.Select(audience => audience.AudienceType)];
        string[] entries =
        [
            .. moreEntries.Union(Pack.All.Select(pack => pack.EntryName))
                .Union(Features.I.Collect(feature => feature.ShopRow).Select(row => row.CatalogueEntry)),
        ];
        foreach (var audience in ReadAudiences())
        {
            if (audience.AudienceType is { } type && !types.Contains(type)) ConfigLoader.WarnUnknownName(path, type, types);
            foreach (var entry in (audience.Default ?? []).Concat(audience.More ?? []).Except(entries))
                ConfigLoader.WarnUnknownName(path, entry, entries);
        }
    }

    static IEnumerable<Audience> ReadAudiences() =>
        ConfigLoader.ReadAll<PackageLocation>(FirebaseRemoteConfigMgr.BundleLocation, ShopJson.Default)
            .SelectMany(location => location.Audiences ?? []).OfType<Audience>();

    static string CurrentAudienceType => PurchasedSpendHistory.IsEmpty ? "NonPurchaser"
        : SpecialOfferController.DidBuyBeginner || PurchasedSpendHistory.DidBuy(Game.Current.Get<IStore>().GetProductId(Pack.Beginner.Product))
            ? "StarterPurchaser"
        : "Purchaser";
}
