using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Adds an eighth slot to the dock, once per level.</summary>
public sealed class PUExtraSlotBehavior(LevelController level) : PUBehavior(level)
{
    public override bool CanUsePU => !Level.Dock.HasExtraSlot;

    public override void Activate()
    {
        Level.Dock.AddExtraSlot();
        Level.OnChanged();
    }

    public override IEnumerator<Wait> AnimateAndUse(FlyingBooster icon, Func<bool> tryUse)
    {
        if (!tryUse()) yield break;
        var slot = Level.Dock.Slots[^1];
        yield return Wait.Seconds(0.15f);
        icon.TurnTo(-10, 0.2f);
        yield return icon.Fly(slot.Position, 0.1f, zoom: 1.3f, zoomAtEnd: 0.85f);
        slot.Appear();
        Sparkles.EmitMany(slot);
    }
}
