namespace Trillium.Screens;

/// <summary>The bar over which the star pointer swings: x5 in its middle, less towards both ends. Its picture is drawn to the same bounds.</summary>
public static class StarBands
{
    /// <summary>From the middle of the bar to its end, and to where the pointer turns.</summary>
    public const float HalfWidth = 310, Turn = 267;

    /// <summary>How far each band reaches from the middle, in shares of half the bar.</summary>
    static readonly (float Reach, int Times)[] bands = [(0.1922456f, 5), (0.5056542f, 4), (0.7576736f, 3)];

    /// <param name="x">The pointer's place, counted from the middle of the bar.</param>
    public static int At(float x)
    {
        foreach (var (reach, times) in bands)
            if (MathF.Abs(x) <= reach * HalfWidth) return times;
        return 2;
    }
}
