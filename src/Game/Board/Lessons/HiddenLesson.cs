using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Lets the player open a hidden tile early, while the dock has space for an unexpected kind.</summary>
public sealed class HiddenLesson : Tutorial
{
    protected override IEnumerator<Wait> Steps() => AskForTiles(
        "A <color=#2A8201>?</color> turns over when you take it.\nTry it while there is room!",
        Level.FreeTiles.Where(tile => tile.Effect is UnknownTileEffect).MaxBy(tile => (tile.Y, -tile.X))!);
}
