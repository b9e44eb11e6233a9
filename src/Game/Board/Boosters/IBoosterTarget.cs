using Trillium.Engine;

namespace Trillium.Board;

/// <summary>A level in which boosters can be used.</summary>
public interface IBoosterTarget
{
    /// <summary>Runs the coroutines of boosters, which end with the level.</summary>
    Node Level { get; }

    /// <summary>Whether the player can still influence how the level ends.</summary>
    bool IsUndecided { get; }

    /// <summary>Whether something else is moving tiles or pieces.</summary>
    bool IsBusy { get; }

    /// <summary>Registers a callback for when a booster may have gained or lost its effect.</summary>
    void SubscribeToChanges(Action onChanged);

    /// <summary>Whether the booster would have an effect now.</summary>
    bool CanUsePU(BoosterType booster);

    /// <summary>Uses a booster. Returns false if it has no effect.</summary>
    bool UsePowerUp(BoosterType booster);

    /// <summary>Flies the booster's icon to where it acts.</summary>
    /// <param name="act">Uses the booster. To be called at the right moment of the flight; returns false if it no longer has an effect.</param>
    IEnumerator<Wait> Fly(BoosterType booster, FlyingBooster icon, Func<bool> act);
}
