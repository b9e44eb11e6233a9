namespace Trillium.Kit;

/// <summary>One bar of a score: its chords and, by musician, the words of the notes. The words of a row share the bar's time evenly.</summary>
sealed record Bar(Chord[] Chords, Dictionary<string, string[]> Rows)
{
    public string[] Words(Musician musician, int number, int beats) => Rows.GetValueOrDefault(musician.Name) ?? musician.Usually(number, beats);

    /// <param name="number">How many bars of the piece lie before it.</param>
    public IEnumerable<Step> Steps(Musician musician, int number, int beats, double seconds)
    {
        var words = Words(musician, number, beats);
        var length = seconds / words.Length;
        return words.Select((word, i) => new Step(word, number * seconds + i * length, length, Chords[i * Chords.Length / words.Length]));
    }
}
