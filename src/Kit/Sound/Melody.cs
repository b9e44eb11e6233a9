namespace Trillium.Kit;

/// <summary>The scale of the game: d, e, f#, a, b. Whichever of these five notes meet, they sound well together, so sounds that follow each
/// other make a melody.</summary>
public static class Melody
{
    const int HighestStep = 10;
    static ReadOnlySpan<int> Scale => [0, 2, 4, 7, 9];

    /// <summary>The pitch at which to play an effect so that it rises with each step; at 0 it sounds as it was written.</summary>
    public static float Pitch(int step)
    {
        var (octave, note) = Math.DivRem(Math.Clamp(step, 0, HighestStep), Scale.Length);
        return MathF.Pow(2, octave + Scale[note] / 12f);
    }
}
