namespace Trillium.Kit;

/// <summary>Keys are counted in semitones as on a piano, with a4 (440 Hz) as number 69.</summary>
static class Tuning
{
    public static double Frequency(double key) => 440 * Math.Pow(2, (key - 69) / 12);

    /// <summary>Reads a note with its octave, such as "f#5".</summary>
    public static int Key(string name) => Class(name[..^1]) + 12 * (name[^1] - '0' + 1);

    /// <summary>Reads a note without an octave, such as "F#", as the semitones from c up to it.</summary>
    public static int Class(string name) => name.ToLowerInvariant() switch
    {
        "c" => 0, "c#" or "db" => 1, "d" => 2, "d#" or "eb" => 3, "e" => 4, "f" => 5,
        "f#" or "gb" => 6, "g" => 7, "g#" or "ab" => 8, "a" => 9, "a#" or "bb" => 10, "b" => 11,
        _ => throw new FormatException($"\"{name}\" is no note"),
    };
}
