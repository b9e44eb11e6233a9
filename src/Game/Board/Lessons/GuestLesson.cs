using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Has the first guest found, before its leaves are gone.</summary>
public sealed class GuestLesson : Tutorial
{
    protected override IEnumerator<Wait> Steps()
    {
        // On the right edge there is no room for the hand.
        var tile = Level.FreeTiles.Where(tile => tile.IsWCTile).MaxBy(tile => (tile.Y, -tile.X))!;
        return Take($"A <color=#C22040>{tile.Leaves!.Guest}</color> hides here! Take the tile before the wind takes its leaves!", tile);
    }
}
