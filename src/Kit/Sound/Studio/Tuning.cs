namespace Trillium.Kit;

/// <summary>Keys are counted in semitones as on a piano, with a4 (440 Hz) as number 69.</summary>
static class Tuning
{
    public static double Frequency(double key) => 440 * Math.Pow(2, (key - 69) / 12);

    /// <summary>Reads a note with its octave, such as "f#5".</summary>
    public static int Key(string name) => Class(name[..^1]) + 12 * (name[^1] - '0' + 1);

    /// <summary>Reads a note without an octave, such as "F#", as the semitones from c up to it.</summary>
    public static int Class(string name)
    {
        // Each letter stands where its key lies, with the black keys between them.
        var key = "c d ef g a b".IndexOf(char.ToLowerInvariant(name[0]));
        return name[1..] switch
        {
            "" when key >= 0 => key,
            "#" when key >= 0 => key + 1,
            "b" when key >= 0 => key - 1,
            _ => throw new FormatException($"\"{name}\" is no note"),
        };
    }
}
