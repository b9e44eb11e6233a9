namespace Trillium.Board;

/// <summary>Returns the last tile of the dock to its cell.</summary>
public sealed class PUUndoBehavior(LevelController level) : PUBehavior(level)
{
    public override bool CanUsePU => Level.Dock.GetInBoxTiles().Count > 0;

    public override void Activate()
    {
        Begin();
        Level.ReturnTiles(1, isRevive: false, isSlotOutBox: false, _ => End());
    }
}
