namespace Trillium.Board;

/// <summary>What belongs to a booster of the board besides what it does.</summary>
/// <param name="Booster">The kind under which it is counted, unlocked and sold.</param>
/// <param name="Button">Its picture on the bar.</param>
/// <param name="Icon">The same without the button: it flies to where the booster acts.</param>
/// <param name="Shop">The popup that sells it.</param>
/// <param name="Event">How its use is told.</param>
/// <param name="Sound">What is heard of it a moment after.</param>
public sealed record PUSettings(BoosterType Booster, string Title, string Description, string Button, string Icon,
    string Shop, string Event, string Sound, float Volume = 0.7f)
{
    /// <summary>In the order of their buttons.</summary>
    public static IReadOnlyList<PUSettings> All { get; } =
    [
        new(BoosterType.TileReturn, "Undo", "Returns the last tile of the dock to the board.",
            "level/booster-undo", "icons/undo", "StateShopTileReturn", "Use_Undo", "Bright Pop 1"),
        new(BoosterType.Shuffle, "Shuffle", "Rearranges the tiles on the board.",
            "level/booster-shuffle", "icons/shuffle", "StateShopShuffle", "Use_Shuffle", "shuffle"),
        new(BoosterType.Hint, "Magnet", "Collects three tiles that match.",
            "level/booster-hint", "icons/magnet", "StateShopHint", "Use_Hint", "magnet"),
        new(BoosterType.ExtraBox, "Extra Slot", "Adds one more place to the dock.",
            "level/booster-extra", "icons/extra-place", "StateShopExtraBox", "Use_ExtraSlot", "Collecting Points 1", 0.8f),
    ];

    public static PUSettings Of(BoosterType booster) => All.First(settings => settings.Booster == booster);
}
