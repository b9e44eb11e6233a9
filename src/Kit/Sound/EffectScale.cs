namespace Trillium.Kit;

/// <summary>The musical scale for sounds that rise with each repetition: d, e, a, b. These notes fit each other and the music.</summary>
public static class EffectScale
{
    static ReadOnlySpan<int> Scale => [2, 4, 9, 11];

    /// <summary>Raises a key (pitch in semitones) by this many steps of the scale. Keys outside the scale stay unchanged.</summary>
    public static double Climb(double key, int steps)
    {
        var (octave, pitchClass) = Math.DivRem((int)key, 12);
        var step = Scale.IndexOf(pitchClass);
        if (step < 0) return key;
        (octave, step) = (octave + (step + steps) / Scale.Length, (step + steps) % Scale.Length);
        return 12 * octave + Scale[step];
    }
}
