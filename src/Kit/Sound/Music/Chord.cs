namespace Trillium.Kit;

/// <summary>A chord in the usual notation: "D", "Bm7", "A7sus4". "G/B" has a B in the bass.</summary>
sealed class Chord
{
    readonly int bass;
    readonly int[] tones;

    public Chord(string symbol)
    {
        var parts = symbol.Split('/');
        var rootLength = parts[0].Length > 1 && parts[0][1] is '#' or 'b' ? 2 : 1;
        var root = Tuning.PitchClass(parts[0][..rootLength]);
        bass = parts.Length > 1 ? Tuning.PitchClass(parts[1]) : root;
        tones = [.. GetIntervals(parts[0][rootLength..]).Select(interval => root + interval)];
    }

    /// <summary>Returns the key (pitch) of a numbered note of the chord: 0 is the bass, 1 the chord's lowest note from <paramref name="lowestKey"/>
    /// upward, 2 the next one.</summary>
    public int Key(int number, int lowestKey)
    {
        if (number == 0) return lowestKey + GetSemitonesAboveLowest(bass);
        var (octave, toneIndex) = Math.DivRem(number - 1, tones.Length);
        return lowestKey + 12 * octave + tones.Select(GetSemitonesAboveLowest).Order().ElementAt(toneIndex);

        int GetSemitonesAboveLowest(int tone) => ((tone - lowestKey) % 12 + 12) % 12;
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
