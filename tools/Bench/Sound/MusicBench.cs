using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Analyses the notes of the music: whether it becomes monotonous, and whether sound effects are in tune with it.</summary>
static class MusicBench
{
    /// <summary>Names of the music that is played in ordinary levels.</summary>
    static readonly string[] levelMusic = ["MusicBG2", "MusicBG3", "Christmas_Night"];

    /// <summary>Maximum number of seconds for which a fading note, such as a bell's, counts as audible.</summary>
    const double MaxRingTime = 1;

    /// <summary>Time for which the repetitions of a bar are counted.</summary>
    const double ListeningSeconds = 600;

    /// <summary>Instruments in the background, which carry no melody.</summary>
    static readonly Instrument[] background =
    [
        Instruments.Bass, Instruments.Drum, Instruments.Knock, Instruments.Triangle, Instruments.SleighBells, Instruments.Bird, Instruments.Drop,
    ];

    public static IEnumerable<Metric> Run()
    {
        var levelScores = SoundLibrary.Scores.Where(score => levelMusic.Contains(score.AllNames[0])).ToList();
        foreach (var score in levelScores)
        {
            var minutes = score.ReadBars().Count * score.SecondsPerBar / 60;
            yield return new($"length of {score.AllNames[0]}", $"{minutes:0.0} minutes", "3 to 4", minutes is >= 3 and <= 4);
        }
        foreach (var score in SoundLibrary.Scores)
        {
            Score[] arrangements = [score, .. Arrangements.All.Select(score.Arrange)];
            var (pattern, count) = arrangements.Select(FindMostFrequentPattern).MaxBy(each => each.Times);
            yield return new($"{score.AllNames[0]}: most frequent pattern in 10 minutes", $"{count:0} times ({pattern})", "at most 40", count <= 40);
            var longestTuneSeconds = arrangements.Max(GetLongestTuneSeconds);
            yield return new("  its longest tune without a rest", $"{longestTuneSeconds:0} s", "at most 120", longestTuneSeconds <= 120);
        }

        // Check the Halloween arrangement, too, because it is in a minor key.
        List<Score> scores = [.. levelScores, .. levelScores.Select(score => score.Arrange(Arrangements.Halloween))];
        var matchEffect = SoundEffects.All.First(effect => effect.AllNames.Contains("mergeSound"));
        for (var step = 0; step < matchEffect.PitchCount; step++)
        {
            var percent = scores.Max(score => GetClashShare(score, matchEffect, step)) * 100;
            yield return new($"match {step + 1} of a chain beside a sounding note", $"{percent:0.0} % of the time", "at most 5", percent <= 5);
        }
        var (worst, maxPercent) = SoundEffects.All.Where(effect => !effect.DucksMusic)
            .Select(effect => (effect.AllNames[0], Percent: scores.Max(score => GetClashShare(score, effect, 0)) * 100)).MaxBy(each => each.Percent);
        yield return new("any other effect beside a sounding note", $"{maxPercent:0.0} % of the time ({worst})", "at most 5", maxPercent <= 5);
    }

    /// <summary>Returns the bar of at least three notes that a musician repeats most often, and how often it is heard in
    /// <see cref="ListeningSeconds"/> seconds.</summary>
    static (string Pattern, double Times) FindMostFrequentPattern(Score score)
    {
        var bars = score.ReadBars();
        var mostFrequent = score.Musicians.SelectMany(musician =>
            bars.Select((bar, i) => (musician.Name, Words: bar.GetWords(musician, i, score.BeatsPerBar))))
            .Where(bar => bar.Words.Count(IsNote) >= 3).CountBy(bar => $"{bar.Name}: {string.Join(' ', bar.Words)}").MaxBy(bar => bar.Value);
        return ($"{score.AllNames[0]}, {mostFrequent.Key}", mostFrequent.Value * ListeningSeconds / (bars.Count * score.SecondsPerBar));
    }

    /// <summary>Returns the longest time without a rest, in seconds. A rest is two or more bars in a row with little melody.</summary>
    static double GetLongestTuneSeconds(Score score)
    {
        var melodicMusicians =
            score.Musicians.Where(musician => musician.Instrument is not FilteredNoise && !background.Contains(musician.Instrument)).ToList();
        var isQuiet = score.ReadBars().ConvertAll(bar =>
            !melodicMusicians.Any(musician => bar.Rows.GetValueOrDefault(musician.Name) is { } row && row.Any(noteWord => char.IsLetter(noteWord[0]))
                && row.Count(noteWord => noteWord != ".") * 2 > row.Length));
        var (maxBarCount, barCount) = (0, 0);
        // Go through the music twice, because it loops.
        for (var i = 0; i < 2 * isQuiet.Count; i++)
        {
            var isRest = isQuiet[i % isQuiet.Count] && (isQuiet[(i + 1) % isQuiet.Count] || isQuiet[(i + isQuiet.Count - 1) % isQuiet.Count]);
            maxBarCount = Math.Max(maxBarCount, barCount = isRest ? 0 : barCount + 1);
        }
        return maxBarCount * score.SecondsPerBar;
    }

    static bool IsNote(string noteWord) => noteWord is not ("." or "-");

    /// <summary>Returns the share of the time in which a note of the effect would clash with one of the music, because they are a semitone
    /// apart.</summary>
    static double GetClashShare(Score score, SoundEffect effect, int step)
    {
        var effectKeys = effect.Tunes.SelectMany(tune => effect.ReadNotes(tune, step)).Select(note => note.To % 12).Distinct().ToList();
        var bars = score.ReadBars();
        var clashes = new bool[(int)(bars.Count * score.SecondsPerBar * 20)];
        foreach (var musician in score.Musicians.Where(musician => musician.Instrument is not FilteredNoise
            && musician.Instrument != Instruments.Drum))
        {
            foreach (var note in score.Perform(musician, bars).Where(note => effectKeys.Any(key => Math.Abs(key - note.From % 12) is 1 or 11)))
            {
                var end = note.Start + (musician.Instrument.Rings ? Math.Min(MaxRingTime, musician.Instrument.Duration(note)) : note.Length);
                for (var moment = (int)(note.Start * 20); moment < end * 20; moment++) clashes[moment % clashes.Length] = true;
            }
        }
        return clashes.Count(isClash => isClash) / (double)clashes.Length;
    }
}
