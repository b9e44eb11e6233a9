namespace Trillium.Kit;

/// <summary>One bar of a score: its chords, and each musician's notes as words. All words of a row have the same length.</summary>
sealed record Bar(Chord[] Chords, Dictionary<string, string[]> Rows)
{
    public string[] GetWords(Musician musician, int number, int beats) =>
        Rows.GetValueOrDefault(musician.Name) ?? musician.GetDefaultWords(number, beats);

    /// <param name="number">Index of the bar in the piece.</param>
    public IEnumerable<Step> GetSteps(Musician musician, int number, int beats, double seconds)
    {
        var words = GetWords(musician, number, beats);
        var length = seconds / words.Length;
        return words.Select((word, i) => new Step(word, number * seconds + i * length, length, Chords[i * Chords.Length / words.Length]));
    }
}
