namespace Trillium.Kit;

/// <summary>The scale on which sounds climb when they follow each other: d, e, a, b. Over every harmony of the music these four sound well,
/// also with each other.</summary>
public static class Melody
{
    static ReadOnlySpan<int> Scale => [2, 4, 9, 11];

    /// <summary>The key this many steps further up the scale. One that lies beside the scale stays where it is.</summary>
    public static double Climb(double key, int steps)
    {
        var (octave, place) = Math.DivRem((int)key, 12);
        var step = Scale.IndexOf(place);
        if (step < 0) return key;
        (octave, step) = (octave + (step + steps) / Scale.Length, (step + steps) % Scale.Length);
        return 12 * octave + Scale[step];
    }
}
