namespace Trillium.Kit;

/// <summary>One bar of a score: its chords and, by musician, the words of the notes. The words of a row share the bar's time evenly.</summary>
sealed record Bar(Chord[] Chords, Dictionary<string, string[]> Rows)
{
    public IEnumerable<Step> Steps(string musician, double start, double seconds)
    {
        var words = Rows.GetValueOrDefault(musician, ["."]);
        var length = seconds / words.Length;
        return words.Select((word, i) => new Step(word, start + i * length, length, Chords[i * Chords.Length / words.Length]));
    }
}
