using Trillium.Board;
using Trillium.Engine;
using Trillium.Tracking;

namespace Trillium.Object3D;

/// <summary>The boosters selected for the next game on the table.</summary>
public sealed class BoosterSelection
{
    readonly HashSet<TimedBooster> selected = [];

    public static BoosterSelection I => Game.Current.Get(() => new BoosterSelection());

    /// <summary>Selects all active boosters. Called when the player starts a game.</summary>
    public void SelectActive()
    {
        selected.Clear();
        selected.UnionWith(TimedBooster.All.Where(booster => booster.IsActive));
    }

    /// <summary>Uses up a booster when the game begins. Returns whether it was selected and available.</summary>
    public bool TryUse(TimedBooster booster)
    {
        if (!selected.Remove(booster) || !(booster.IsRunning || booster.Stock.TryTake(1, "used"))) return false;
        TrackingManager.I.TrackEvent(booster.Event);
        return true;
    }
}
