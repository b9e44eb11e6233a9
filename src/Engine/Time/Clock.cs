namespace Trillium.Engine;

/// <summary>The game time, which can be slowed down or stopped with <see cref="Scale"/>, and the real time. In seconds.</summary>
public sealed class Clock
{
    /// <summary>Maximum time that passes in a frame, so that animations do not skip ahead after a long one.</summary>
    public const float MaxDelta = 0.1f;

    /// <summary>Game time since the start of the game.</summary>
    public double Game { get; private set; }
    /// <summary>Real time since the start of the game. Each frame adds at most MaxDelta.</summary>
    public double Real { get; private set; }
    /// <summary>Game time since the last frame.</summary>
    public float Delta { get; private set; }
    public float RealDelta { get; private set; }
    /// <summary>The speed of the game time. 0 stops it.</summary>
    public float Scale { get; set; } = 1;
    /// <summary>The number of frames since the start of the game.</summary>
    public long Frame { get; private set; }

    internal void Tick(double seconds)
    {
        RealDelta = (float)Math.Clamp(seconds, 0, MaxDelta);
        Delta = RealDelta * Scale;
        Real += RealDelta;
        Game += Delta;
        Frame++;
    }
}
