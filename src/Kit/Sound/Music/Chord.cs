namespace Trillium.Kit;

/// <summary>A harmony as musicians write it: "D", "Bm7", "A7sus4"; "G/B" has another note than its own in the bass.</summary>
sealed class Chord
{
    readonly int bass;
    readonly int[] tones;

    public Chord(string symbol)
    {
        var halves = symbol.Split('/');
        var length = halves[0].Length > 1 && halves[0][1] is '#' or 'b' ? 2 : 1;
        var root = Tuning.Class(halves[0][..length]);
        bass = halves.Length > 1 ? Tuning.Class(halves[1]) : root;
        tones = [.. Steps(halves[0][length..]).Select(step => root + step)];
    }

    /// <summary>The key of one of the chord's notes, counted from 1 upward from the floor; 0 is the bass. Since all chords are counted from
    /// the same floor, a row of numbers moves in small steps from chord to chord, as hands do.</summary>
    public int Key(int number, int floor)
    {
        if (number == 0) return floor + Above(bass);
        var (octave, tone) = Math.DivRem(number - 1, tones.Length);
        return floor + 12 * octave + tones.Select(Above).Order().ElementAt(tone);

        int Above(int tone) => ((tone - floor) % 12 + 12) % 12;
    }

    static int[] Steps(string kind) => kind switch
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
