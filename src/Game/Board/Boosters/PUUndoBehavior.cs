using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Returns a tile from the dock to its cell: the rightmost one that is not part of a complete triple.</summary>
public sealed class PUUndoBehavior(LevelController level) : PUBehavior(level)
{
    public override bool CanUsePU => Level.Dock.GetInBoxTiles().Count > 0;

    public override void Activate()
    {
        LockBoard();
        Level.ReturnTiles(1, isRevive: false, putsBesideDock: false, _ => UnlockBoard());
    }

    public override IEnumerator<Wait> AnimateAndUse(FlyingBooster icon, Func<bool> tryUse) =>
        icon.FlyAndUse(Level.Dock.GetSlotPosition(Level.Dock.Tiles.Count - 1), tryUse);
}
