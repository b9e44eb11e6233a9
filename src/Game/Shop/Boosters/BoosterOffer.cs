using Trillium.Board;

namespace Trillium.Shop;

/// <summary>What three of a booster cost, and how that is told.</summary>
/// <param name="Event">Sent when they are bought.</param>
/// <param name="Placement">Where its video is watched.</param>
public sealed record BoosterOffer(BoosterType Booster, int Price, string Event, string Reason, string Placement)
{
    public const int Amount = 3;

    public static IReadOnlyList<BoosterOffer> All { get; } =
    [
        new(BoosterType.TileReturn, 900, "buyReturn", "tileReturn", "get free booster undo"),
        new(BoosterType.Shuffle, 1400, "buyFreeze", "freezeBooster", "get free booster shuffle"),
        new(BoosterType.Hint, 1400, "buyHint", "hintBooster", "get free booster magnet"),
        new(BoosterType.ExtraBox, 1900, "buyextraBox", "extraBox", "get free booster extra slot"),
    ];
}
