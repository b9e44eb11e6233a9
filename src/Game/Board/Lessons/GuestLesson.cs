using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The lesson on guests, which hide under leaves on tiles.</summary>
public sealed class GuestLesson : Tutorial
{
    protected override IEnumerator<Wait> RunSteps()
    {
        var tile = Level.FreeTiles.Where(tile => tile.IsWCTile).MaxBy(tile => tile.Y)!;
        return AskForTiles(
            $"A <color=#C22040>{tile.HiddenGuest!.GuestName}</color> is hiding here! It loses a leaf with every tile you take.", tile);
    }
}
