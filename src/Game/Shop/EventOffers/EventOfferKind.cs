namespace Trillium.Shop;

/// <summary>Defines the chain of gifts of a season: its look, its title and its gifts.</summary>
/// <param name="Name">Name in the setting "EventOffer", and of the folder with the pictures.</param>
/// <param name="Season">Name of the season in which the offer is shown, unless the settings define another offer.</param>
public sealed record EventOfferKind(string Name, string Season, string Title)
{
    public static readonly IReadOnlyList<EventOfferKind> All =
    [
        new("winter", "Christmas", "Winter Gifts") { HasDecoratedRibbon = true },
        new("easter", "Easter", "Easter Gifts"),
    ];

    /// <summary>Whether the title's ribbon has its own decoration and needs no flowers.</summary>
    public bool HasDecoratedRibbon { get; private init; }

    public IReadOnlyList<EventOfferPack> Packs { get; } =
    [
        new("kit/gift-red", IsFree: true, ("C", 50), ("U", 1)),
        new("shop/gift-opened", IsFree: true, ("C", 80), ("M", 1), ("S", 1)),
        new("kit/gift-blue", IsFree: false, ("C", 300), ("U", 2), ("M", 1)),
        new("icons/coins-bag", IsFree: true, ("C", 120), ("E", 1)),
        new("kit/gift-red", IsFree: false, ("M", 1), ("S", 2), ("U", 2)),
        new("shop/gift-basket", IsFree: false, ("C", 800), ("M", 2), ("E", 2)),
    ];

    public string GetPicture(string name) => $"gifts/{Name}/{name}";
}
