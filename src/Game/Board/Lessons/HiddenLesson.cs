using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Has the first hidden tile opened. Who leaves them to the end has no room left for surprises.</summary>
public sealed class HiddenLesson : Tutorial
{
    protected override IEnumerator<Wait> Steps() => Take(
        "A <color=#2A8201>?</color> turns over when you take it.\nOpen it while there is room!",
        Level.FreeTiles.Where(tile => tile.Effect is UnknownTileEffect).MaxBy(tile => (tile.Y, -tile.X))!);
}
