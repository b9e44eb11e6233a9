namespace Trillium.Kit;

/// <summary>The musical scale for sounds that rise with each repetition: d, e, a, b. These notes fit each other and the music.</summary>
public static class EffectScale
{
    static ReadOnlySpan<int> PitchClasses => [2, 4, 9, 11];

    /// <summary>Raises a key (pitch in semitones) by this many steps of the scale. Keys outside the scale stay unchanged.</summary>
    public static double Raise(double key, int steps)
    {
        var (octave, pitchClass) = Math.DivRem((int)key, 12);
        var scaleIndex = PitchClasses.IndexOf(pitchClass);
        if (scaleIndex < 0) return key;
        (octave, scaleIndex) = (octave + (scaleIndex + steps) / PitchClasses.Length, (scaleIndex + steps) % PitchClasses.Length);
        return 12 * octave + PitchClasses[scaleIndex];
    }
}
