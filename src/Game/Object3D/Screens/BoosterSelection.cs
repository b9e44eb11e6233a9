using Trillium.Board;
using Trillium.Engine;
using Trillium.Tracking;

namespace Trillium.Object3D;

/// <summary>Remembers which boosters the player has selected for the next 3D game on the table.</summary>
public sealed class BoosterSelection
{
    readonly HashSet<TimedBooster> selected = [];
    /// <summary>Boosters of the current game that were not taken from the player's stock yet.</summary>
    readonly HashSet<TimedBooster> unpaid = [];

    public static BoosterSelection I => Game.Current.Get(() => new BoosterSelection());

    /// <summary>Selects the boosters that are active now, for the game that begins.</summary>
    public void RememberSelection()
    {
        selected.Clear();
        unpaid.Clear();
        selected.UnionWith(TimedBooster.All.Where(booster => booster.IsActive));
    }

    /// <summary>Uses a selected booster when the game begins. Returns false if it was not selected or none is left.</summary>
    public bool TryUse(TimedBooster booster)
    {
        if (!selected.Remove(booster) || !(booster.IsRunning || booster.Stock.Count > 0)) return false;
        if (!booster.IsRunning) unpaid.Add(booster);
        TrackingManager.I.TrackEvent(booster.Event);
        return true;
    }

    /// <summary>Takes the used boosters from the player's stock. Called with the first move, so that a game that was not played costs none.</summary>
    public void TakeUsed()
    {
        foreach (var booster in unpaid) booster.Stock.TryTake(1, "used");
        unpaid.Clear();
    }
}
