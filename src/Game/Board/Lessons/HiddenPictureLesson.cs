using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The lesson on tiles with a hidden picture.</summary>
public sealed class HiddenPictureLesson : Tutorial
{
    protected override IEnumerator<Wait> RunSteps() => AskForTiles(
        "A <color=#2A8201>?</color> turns over when you take it.\nTry it while there is room!",
        Level.FreeTiles.Where(tile => tile.Effect is UnknownTileEffect).MaxBy(tile => (tile.Y, -tile.X))!);
}
