using Trillium.Engine;

namespace Trillium.Board;

/// <summary>A level in which boosters can be used.</summary>
public interface IBoosterTarget
{
    /// <summary>Node that runs the coroutines of boosters, so that they end with the level.</summary>
    Node Level { get; }

    /// <summary>Whether the player can still influence how the level ends.</summary>
    bool IsUndecided { get; }

    /// <summary>Whether no booster can be used at the moment, for example because another one is moving tiles.</summary>
    bool IsBusy { get; }

    /// <summary>Whether the booster would have an effect now.</summary>
    bool CanUsePU(BoosterType booster);

    /// <summary>Applies a booster without subtracting it from the stock. Returns false if that is not possible now.</summary>
    bool UsePowerUp(BoosterType booster);

    /// <summary>Animates the booster's icon, and uses the booster.</summary>
    /// <param name="tryUse">Uses the booster. Returns false if that is no longer possible.</param>
    IEnumerator<Wait> AnimateAndUse(BoosterType booster, FlyingBooster icon, Func<bool> tryUse);
}
