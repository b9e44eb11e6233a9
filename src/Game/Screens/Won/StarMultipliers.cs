namespace Trillium.Screens;

/// <summary>The multipliers on the bar over which a pointer swings. Their bands must match the bar's picture.</summary>
public static class StarMultipliers
{
    /// <summary>Distances from the middle of the bar to its end, and to the pointer's turning point.</summary>
    public const float HalfWidth = 310, TurningPoint = 267;

    /// <summary>Distance from the middle to the end of each band, as a fraction of half the bar.</summary>
    static readonly (float End, int Multiplier)[] bands = [(0.1922456f, 5), (0.5056542f, 4), (0.7576736f, 3)];

    /// <param name="x">The pointer's position relative to the middle of the bar.</param>
    public static int GetMultiplier(float x)
    {
        foreach (var (end, multiplier) in bands)
            if (MathF.Abs(x) <= end * HalfWidth) return multiplier;
        return 2;
    }
}
