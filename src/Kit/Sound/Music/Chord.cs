namespace Trillium.Kit;

/// <summary>A chord in the usual notation: "D", "Bm7", "A7sus4". "G/B" has a B in the bass.</summary>
sealed class Chord
{
    readonly int bass;
    readonly int[] tones;

    public Chord(string symbol)
    {
        var parts = symbol.Split('/');
        var length = parts[0].Length > 1 && parts[0][1] is '#' or 'b' ? 2 : 1;
        var root = Tuning.PitchClass(parts[0][..length]);
        bass = parts.Length > 1 ? Tuning.PitchClass(parts[1]) : root;
        tones = [.. GetIntervals(parts[0][length..]).Select(step => root + step)];
    }

    /// <summary>Returns the key of one of the chord's notes, counted from 1 upward from the lowest key; 0 is the bass. All chords are counted from
    /// the same key, so equal numbers stay close together from chord to chord.</summary>
    public int Key(int number, int floor)
    {
        if (number == 0) return floor + Above(bass);
        var (octave, tone) = Math.DivRem(number - 1, tones.Length);
        return floor + 12 * octave + tones.Select(Above).Order().ElementAt(tone);

        int Above(int tone) => ((tone - floor) % 12 + 12) % 12;
    }

    static int[] GetIntervals(string kind) => kind switch
    {
        "" => [0, 4, 7],
        "m" => [0, 3, 7],
        "6" => [0, 4, 7, 9],
        "7" => [0, 4, 7, 10],
        "m7" => [0, 3, 7, 10],
        "maj7" => [0, 4, 7, 11],
        "add9" => [0, 2, 4, 7],
        "sus2" => [0, 2, 7],
        "sus4" => [0, 5, 7],
        "7sus4" => [0, 5, 7, 10],
        _ => throw new FormatException($"\"{kind}\" is no kind of chord"),
    };
}
