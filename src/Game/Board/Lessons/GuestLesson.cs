using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The lesson on guests, which hide under leaves on tiles.</summary>
public sealed class GuestLesson : Tutorial
{
    protected override IEnumerator<Wait> RunSteps()
    {
        var tile = Level.FreeTiles.Where(tile => tile.IsWCTile).MaxBy(tile => tile.Y)!;
        return AskForTiles(
            $"Take the <color=#C22040>{tile.HiddenGuest!.GuestName}</color> before its leaves are gone! Every tile you take costs one.", tile);
    }
}
