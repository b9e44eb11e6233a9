using Trillium.App;
using Trillium.Board;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>An item for sale in the shop. To add one, add it to <see cref="All"/>, and its entry name to "BundleLocation" in
/// assets/configuration.json.</summary>
public sealed class Pack
{
    public static readonly Pack RemoveAds = new("noad", "RemoveAds", coinCount: 0) { Title = "No Ads", RemovesAds = true };

    public static readonly Pack RemoveAdsOffer = new("noadspecial", "RemoveAdsOffer", 2000)
    {
        Title = "Special Offer", RemovesAds = true, Product = "RemoveAds",
    };

    public static readonly Pack Beginner = new("starter", "Beginner", 5000, boostersPerKind: 1)
    {
        Title = "Beginner Offer", TitleAfterLevel30 = "Special Deal",
    };

    public static IReadOnlyList<Pack> All { get; } =
    [
        RemoveAds, RemoveAdsOffer, Beginner,
        new("master", "Master", 5000, boostersPerKind: 1),
        new("super", "Super", 10_000, boostersPerKind: 2),
        new("mega", "Mega", 25_000, boostersPerKind: 4),
        new("giant", "Giant", 50_000, boostersPerKind: 10),
        new("legendary", "Legend", 65_000, boostersPerKind: 13),
        new("packcoin1", "Pack 1", 1000) { DefaultPicture = "icons/coins-pile" },
        new("packcoin2", "Pack 2", 5000) { DefaultPicture = "icons/coins-bag" },
        new("packcoin3", "Pack 3", 10_000) { DefaultPicture = "icons/coins-basket" },
        new("packcoin4", "Pack 4", 25_000) { DefaultPicture = "icons/coins-chest" },
        new("packcoin5", "Pack 5", 50_000) { DefaultPicture = "icons/coins-chest" },
        new("packcoin6", "Pack 6", 100_000) { DefaultPicture = "icons/coins-cart" },
    ];

    readonly (string? Code, int Amount)[] defaultContent;

    /// <param name="entryName">Name of the pack in the settings' lists of shop entries, see <see cref="PackageLocation"/>.</param>
    /// <param name="coinCount">Number of coins in the default content, which also contains <paramref name="boostersPerKind"/> boosters of each
    /// kind.</param>
    Pack(string entryName, string name, int coinCount, int boostersPerKind = 0)
    {
        (EntryName, Name, Product) = (entryName, name, name);
        defaultContent = [("C", coinCount), .. BoosterType.AllBoosters.Select(booster => (booster.Code, boostersPerKind))];
    }

    public string EntryName { get; }
    /// <summary>Name under which the settings define the content of the pack.</summary>
    public string Name { get; }

    /// <summary>Product name in the store. Two packs can be the same product.</summary>
    public string Product { get; private init; }

    /// <summary>Title shown to the player; empty for packs of which only the content is shown.</summary>
    public string Title { get => GameData.GetCurrentLevel() < 30 ? field : TitleAfterLevel30 ?? field; private init; } = "";
    string? TitleAfterLevel30 { get; init; }

    public string Picture => RemovesAds ? "shop/no-ads-large"
        : Content is [var reward] && BoosterType.AllBoosters.FirstOrDefault(booster => booster.Reward == reward.Kind) is { } booster
            ? booster.LargePicture
        : DefaultPicture;

    string DefaultPicture { get; init; } = "shop/gift-basket";
    public bool RemovesAds { get; private init; }

    /// <summary>Whether the pack is only for sale while it is the special offer.</summary>
    public bool IsSpecial => this == RemoveAdsOffer || this == Beginner;

    public Reward[] Content =>
        ProductValueList.Find(Name) is { Length: > 0 } rewards ? rewards : Rewards.I.Read(defaultContent.Where(entry => entry.Amount > 0));

    /// <summary>Finds a pack by its name in the settings' lists of shop entries. Returns null if there is none.</summary>
    public static Pack? Find(string entryName) => All.FirstOrDefault(pack => pack.EntryName == entryName);
}
