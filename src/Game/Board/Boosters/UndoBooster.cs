namespace Trillium.Board;

/// <summary>Returns the last tile of the dock to its cell.</summary>
public sealed class UndoBooster(LevelController level) : Booster(level)
{
    public override bool CanUse => Level.Dock.GetLooseTiles().Count > 0;

    public override void Activate()
    {
        Begin();
        Level.ReturnTiles(1, isRevive: false, isSlotOutBox: false, _ => End());
    }
}
