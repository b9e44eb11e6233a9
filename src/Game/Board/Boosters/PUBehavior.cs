using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The effect of a booster (power-up) in one level.</summary>
public abstract class PUBehavior(LevelController level)
{
    protected LevelController Level { get; } = level;

    /// <summary>Whether it would have an effect now.</summary>
    public abstract bool CanUsePU { get; }

    /// <summary>Applies the effect. Called only if <see cref="CanUsePU"/> is true.</summary>
    public abstract void Activate();

    /// <summary>Flies its icon from the button to where it acts.</summary>
    /// <param name="act">Uses the booster. To be called at the right moment of the flight; returns false if it no longer has an effect.</param>
    public abstract IEnumerator<Wait> Fly(FlyingBooster icon, Func<bool> act);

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
