namespace Trillium.Engine;

/// <summary>The two clocks of a game: game time, which stands still or runs slower with <see cref="Scale"/>, and real time.</summary>
public sealed class Clock
{
    /// <summary>A slow frame counts as no more than this, so that a long load does not swallow an animation.</summary>
    public const float LongestFrame = 0.1f;

    public double Game { get; private set; }
    public double Real { get; private set; }
    /// <summary>Game seconds since the last frame.</summary>
    public float Delta { get; private set; }
    public float RealDelta { get; private set; }
    public float Scale { get; set; } = 1;
    public long Frame { get; private set; }

    internal void Tick(double seconds)
    {
        RealDelta = (float)Math.Clamp(seconds, 0, LongestFrame);
        Delta = RealDelta * Scale;
        Real += RealDelta;
        Game += Delta;
        Frame++;
    }
}
