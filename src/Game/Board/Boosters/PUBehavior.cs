using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The effect of a booster (power-up) in one level.</summary>
public abstract class PUBehavior(LevelController level)
{
    protected LevelController Level { get; } = level;

    /// <summary>Whether the booster would have an effect now.</summary>
    public abstract bool CanUsePU { get; }

    /// <summary>Applies the effect. Called only if <see cref="CanUsePU"/> is true.</summary>
    public abstract void Activate();

    /// <summary>Animates the booster's icon, and uses the booster.</summary>
    /// <param name="tryUse">Uses the booster. Returns false if that is no longer possible.</param>
    public abstract IEnumerator<Wait> AnimateAndUse(FlyingBooster icon, Func<bool> tryUse);

    /// <summary>Keeps the player and other boosters from moving tiles.</summary>
    protected void LockBoard()
    {
        Level.IsBusy = true;
        Level.Taps.Disable();
    }

    protected void UnlockBoard()
    {
        Level.IsBusy = false;
        Level.Taps.Enable();
    }
}
