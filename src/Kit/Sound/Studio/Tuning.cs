namespace Trillium.Kit;

/// <summary>Converts note names to keys, and keys to frequencies. Keys are semitones; a4 (440 Hz) is key 69, as in MIDI.</summary>
static class Tuning
{
    public static double Frequency(double key) => 440 * Math.Pow(2, (key - 69) / 12);

    /// <summary>Parses a note with its octave, such as "f#5".</summary>
    public static int Key(string name) => PitchClass(name[..^1]) + 12 * (name[^1] - '0' + 1);

    /// <summary>Parses a note without an octave, such as "F#". Returns the number of semitones above c.</summary>
    public static int PitchClass(string name)
    {
        // The index of each letter is its semitone; spaces are black keys.
        var pitchClass = "c d ef g a b".IndexOf(char.ToLowerInvariant(name[0]));
        return name[1..] switch
        {
            "" when pitchClass >= 0 => pitchClass,
            "#" when pitchClass >= 0 => pitchClass + 1,
            "b" when pitchClass >= 0 => pitchClass - 1,
            _ => throw new FormatException($"\"{name}\" is no note"),
        };
    }
}
