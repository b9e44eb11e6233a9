using Trillium.App;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Something that the cart sells, with all that belongs to it. A new one is one more entry here.</summary>
public sealed class Pack
{
    public static readonly Pack RemoveAds = new("noad", "RemoveAds") { Title = "No ads", Picture = "shop/no-ads-large", RemovesAds = true };

    public static readonly Pack RemoveAdsOffer = new("noadspecial", "RemoveAdsOffer", ("C", 1000))
    {
        Title = "Special Offer", Picture = "shop/no-ads-large", RemovesAds = true, Product = "RemoveAds",
    };

    public static readonly Pack Beginner = new("starter", "Beginner", ("C", 1000), ("U", 3), ("S", 2), ("M", 2), ("E", 1))
    {
        Title = "Beginner Offer", LaterTitle = "Special Deal", Picture = "shop/gift-basket",
    };

    /// <summary>Nobody pays with money here, so the cart's things are worth about the same, and each serves another need.</summary>
    public static IReadOnlyList<Pack> All { get; } =
    [
        RemoveAds, RemoveAdsOffer, Beginner,
        new("legendary", "Legend", ("C", 100), ("U", 1), ("S", 1), ("M", 1), ("E", 1)) { Picture = "shop/gift-basket" },
        new("giant", "Giant", ("E", 2)) { Picture = "shop/extra-large" },
        new("mega", "Mega", ("M", 3)) { Picture = "shop/magnet-large" },
        new("super", "Super", ("S", 3)) { Picture = "shop/shuffle-large" },
        new("master", "Master", ("U", 4)) { Picture = "shop/undo-large" },
        new("packcoin1", "Pack 1", ("C", 500)) { Picture = "icons/coins-pile" },
        new("packcoin2", "Pack 2", ("C", 800)) { Picture = "icons/coins-bag" },
        new("packcoin3", "Pack 3", ("C", 2000)) { Picture = "icons/coins-basket" },
        new("packcoin4", "Pack 4", ("C", 3000)) { Picture = "icons/coins-chest" },
        new("packcoin5", "Pack 5", ("C", 5000)) { Picture = "icons/coins-chest" },
        new("packcoin6", "Pack 6", ("C", 10_000)) { Picture = "icons/coins-cart" },
    ];

    readonly (string?, int)[] usual;

    /// <param name="entry">How the settings' lists call it.</param>
    /// <param name="usual">What is in it unless the settings know better.</param>
    Pack(string entry, string name, params (string?, int)[] usual)
    {
        (Entry, Name, this.usual) = (entry, name, usual);
        Product = name;
    }

    public string Entry { get; }
    public string Name { get; }

    /// <summary>How the store calls what is paid for. Two packs may be one product.</summary>
    public string Product { get; private init; }

    /// <summary>What stands over it.</summary>
    public string Title { get => GameData.GetCurrentLevel() < 30 ? field : LaterTitle ?? field; private init; } = "";
    string? LaterTitle { get; init; }
    public required string Picture { get; init; }
    public bool RemovesAds { get; private init; }

    /// <summary>It can only be had while it is the special offer.</summary>
    public bool IsSpecial => this == RemoveAdsOffer || this == Beginner;

    public Reward[] Content => ProductValueList.Find(Name) is { Length: > 0 } set ? set : Rewards.I.Read(usual);

    /// <summary>Null for a name that no pack has.</summary>
    public static Pack? Find(string entry) => All.FirstOrDefault(pack => pack.Entry == entry);
}
