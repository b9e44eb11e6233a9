namespace Trillium.Kit;

/// <summary>Keys are counted in semitones as on a piano, with a4 (440 Hz) as number 69. Everything in Trillium is tuned to D major.</summary>
public static class Key
{
    const string Scale = "c d ef g a b";
    static readonly int[] GameScale = [0, 2, 4, 7, 9];

    /// <summary>
    /// The pitch at which an effect plays the given step of the game's scale, beginning with its own note at 0.
    /// Any two of the scale's five notes sound well together, so sounds that follow each other make a melody.
    /// </summary>
    public static float Pitch(int step)
    {
        var (octave, note) = (Math.DivRem(step, GameScale.Length));
        return MathF.Pow(2, octave + GameScale[note] / 12f);
    }

    internal static double Frequency(double key) => 440 * Math.Pow(2, (key - 69) / 12);

    /// <summary>Reads a note's name and octave, such as "f#5".</summary>
    internal static double Parse(string name) => Class(name[..^1]) + 12 * (name[^1] - '0' + 1);

    /// <summary>Reads a note's name without an octave, such as "F#", as a number from 0 (c) to 11 (b).</summary>
    internal static int Class(string name)
    {
        var place = Scale.IndexOf(char.ToLowerInvariant(name[0]));
        if (place < 0 || name.Length > 2 || (name.Length == 2 && name[1] is not ('#' or 'b'))) throw new FormatException($"\"{name}\" is no note");
        return place + (name.Length == 1 ? 0 : name[1] == '#' ? 1 : -1);
    }
}
