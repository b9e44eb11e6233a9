using Trillium.Board;
using Trillium.Engine;
using Trillium.Tracking;

namespace Trillium.Object3D;

/// <summary>Remembers which boosters the player has selected for the next 3D game on the table.</summary>
public sealed class BoosterSelection
{
    readonly HashSet<TimedBooster> selected = [];

    public static BoosterSelection I => Game.Current.Get(() => new BoosterSelection());

    /// <summary>Selects the boosters that are active now, for the game that begins.</summary>
    public void RememberSelection()
    {
        selected.Clear();
        selected.UnionWith(TimedBooster.All.Where(booster => booster.IsActive));
    }

    /// <summary>Uses a selected booster when the game begins. Returns false if it was not selected or none is left.</summary>
    public bool TryUse(TimedBooster booster)
    {
        if (!selected.Remove(booster) || !(booster.IsRunning || booster.Stock.TryTake(1, "used"))) return false;
        TrackingManager.I.TrackEvent(booster.Event);
        return true;
    }
}
