using Trillium.App;
using Trillium.Board;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Something that the cart sells, with all that belongs to it. A new one is one more entry here.</summary>
public sealed class Pack
{
    public static readonly Pack RemoveAds = new("noad", "RemoveAds", coins: 0) { Title = "No Ads", RemovesAds = true };

    public static readonly Pack RemoveAdsOffer = new("noadspecial", "RemoveAdsOffer", 2000)
    {
        Title = "Special Offer", RemovesAds = true, Product = "RemoveAds",
    };

    public static readonly Pack Beginner = new("starter", "Beginner", 5000, boosters: 1) { Title = "Beginner Offer", LaterTitle = "Special Deal" };

    public static IReadOnlyList<Pack> All { get; } =
    [
        RemoveAds, RemoveAdsOffer, Beginner,
        new("master", "Master", 5000, boosters: 1),
        new("super", "Super", 10_000, boosters: 2),
        new("mega", "Mega", 25_000, boosters: 4),
        new("giant", "Giant", 50_000, boosters: 10),
        new("legendary", "Legend", 65_000, boosters: 13),
        new("packcoin1", "Pack 1", 1000) { Heap = "icons/coins-pile" },
        new("packcoin2", "Pack 2", 5000) { Heap = "icons/coins-bag" },
        new("packcoin3", "Pack 3", 10_000) { Heap = "icons/coins-basket" },
        new("packcoin4", "Pack 4", 25_000) { Heap = "icons/coins-chest" },
        new("packcoin5", "Pack 5", 50_000) { Heap = "icons/coins-chest" },
        new("packcoin6", "Pack 6", 100_000) { Heap = "icons/coins-cart" },
    ];

    readonly (string? Code, int Amount)[] usual;

    /// <param name="entry">What the settings' lists call it.</param>
    /// <param name="coins">What is in it unless the settings know better, and <paramref name="boosters"/> of each kind.</param>
    Pack(string entry, string name, int coins, int boosters = 0)
    {
        (Entry, Name, Product) = (entry, name, name);
        usual = [("C", coins), .. BoosterType.AllBoosters.Select(booster => (booster.Code, boosters))];
    }

    public string Entry { get; }
    public string Name { get; }

    /// <summary>What the store calls the thing that is paid for. Two packs may be one product.</summary>
    public string Product { get; private init; }

    /// <summary>What stands over it.</summary>
    public string Title { get => GameData.GetCurrentLevel() < 30 ? field : LaterTitle ?? field; private init; } = "";
    string? LaterTitle { get; init; }

    /// <summary>A booster alone is shown as itself.</summary>
    public string Picture => RemovesAds ? "shop/no-ads-large"
        : Content is [var thing] && BoosterType.AllBoosters.FirstOrDefault(booster => booster.Reward == thing.Kind) is { } booster
            ? booster.LargePicture
        : Heap;

    string Heap { get; init; } = "shop/gift-basket";
    public bool RemovesAds { get; private init; }

    /// <summary>It can only be had while it is the special offer.</summary>
    public bool IsSpecial => this == RemoveAdsOffer || this == Beginner;

    public Reward[] Content => ProductValueList.Find(Name) is { Length: > 0 } set ? set : Rewards.I.Read(usual.Where(part => part.Amount > 0));

    /// <summary>Null for a name that no pack has.</summary>
    public static Pack? Find(string entry) => All.FirstOrDefault(pack => pack.Entry == entry);
}
