namespace Trillium.Board;

/// <summary>Adds an eighth place to the dock, once in a level.</summary>
public sealed class PUExtraSlotBehavior(LevelController level) : PUBehavior(level)
{
    public override bool CanUsePU => !Level.Dock.HasExtraSlot;

    public override void Activate() => Level.Dock.AddExtraSlot();
}
