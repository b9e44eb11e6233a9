using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Has the first guest found, before its leaves are gone.</summary>
public sealed class GuestLesson : Tutorial
{
    protected override IEnumerator<Wait> Steps() => Take(
        "A <color=#C22040>ladybird</color> hides here! Take her tile before the wind takes her leaves",
        Level.FreeTiles.Where(tile => tile.IsWCTile).MaxBy(tile => tile.Y)!);
}
