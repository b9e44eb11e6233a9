namespace Trillium.Board;

/// <summary>Adds an eighth place to the dock, once in a level.</summary>
public sealed class ExtraSlotBooster(LevelController level) : Booster(level)
{
    public override bool CanUse => !Level.Dock.HasExtraSlot;

    public override void Activate() => Level.Dock.AddExtraSlot();
}
