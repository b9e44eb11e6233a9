namespace Trillium.Kit;

/// <summary>One bar of a score: its chords, and the notes of some musicians, written as words. All words of a musician have the same
/// duration.</summary>
sealed record Bar(Chord[] Chords, Dictionary<string, string[]> Rows)
{
    public string[] GetWords(Musician musician, int barIndex, int beatsPerBar) =>
        Rows.GetValueOrDefault(musician.Name) ?? musician.GetDefaultWords(barIndex, beatsPerBar);

    /// <param name="barIndex">Index of the bar in the piece.</param>
    public IEnumerable<Step> GetTimedWords(Musician musician, int barIndex, int beatsPerBar, double secondsPerBar)
    {
        var words = GetWords(musician, barIndex, beatsPerBar);
        var wordTime = secondsPerBar / words.Length;
        return words.Select((word, i) => new Step(word, barIndex * secondsPerBar + i * wordTime, wordTime, Chords[i * Chords.Length / words.Length]));
    }
}
