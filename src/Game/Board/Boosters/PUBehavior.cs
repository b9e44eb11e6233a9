using Trillium.Engine;

namespace Trillium.Board;

/// <summary>What a booster does in one level.</summary>
public abstract class PUBehavior(LevelController level)
{
    protected LevelController Level { get; } = level;

    /// <summary>Whether it would do anything as the tiles lie now.</summary>
    public abstract bool CanUsePU { get; }

    /// <summary>Does it; only asked when it can be used.</summary>
    public abstract void Activate();

    /// <summary>The way of its icon from the button to where it acts.</summary>
    /// <param name="act">Lets it act, at the right moment of the flight; false when it no longer can.</param>
    public abstract IEnumerator<Wait> Fly(FlyingBooster icon, Func<bool> act);

    /// <summary>Keeps everybody else from moving tiles.</summary>
    protected void Begin()
    {
        Level.IsBusy = true;
        Level.Taps.Disable();
    }

    protected void End()
    {
        Level.IsBusy = false;
        Level.Taps.Enable();
    }
}
