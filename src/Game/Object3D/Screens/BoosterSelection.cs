using Trillium.Board;
using Trillium.Engine;
using Trillium.Tracking;

namespace Trillium.Object3D;

/// <summary>What the player takes along into the coming game on the table.</summary>
public sealed class BoosterSelection
{
    readonly HashSet<TimedBooster> taken = [];

    public static BoosterSelection I => Game.Current.Get(() => new BoosterSelection());

    /// <summary>The player is about to begin, with all that is switched on.</summary>
    public void Take()
    {
        taken.Clear();
        taken.UnionWith(TimedBooster.All.Where(booster => booster.IsActive));
    }

    /// <summary>The game begins: answers whether with this booster, and spends it in the same step.</summary>
    public bool Use(TimedBooster booster)
    {
        if (!taken.Remove(booster) || !(booster.IsRunning || booster.Stock.TryTake(1, "used"))) return false;
        TrackingManager.I.TrackEvent(booster.Event);
        return true;
    }
}
