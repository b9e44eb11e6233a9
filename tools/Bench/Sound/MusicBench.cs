using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Analyses the scores: whether the music becomes monotonous, and whether sound effects are in tune with it.</summary>
static class MusicBench
{
    /// <summary>The music of levels.</summary>
    static readonly string[] inLevels = ["MusicBG2", "MusicBG3", "Christmas_Night"];

    /// <summary>Maximum time for which a struck note is audible, in seconds. Later notes cover the rest.</summary>
    const double MaxRingTime = 1;

    const double PlayTime = 600;

    /// <summary>Instruments in the background, which carry no melody.</summary>
    static readonly Instrument[] background =
    [
        Instruments.Bass, Instruments.Drum, Instruments.Knock, Instruments.Triangle, Instruments.Sleigh, Instruments.Bird, Instruments.Drop,
    ];

    public static IEnumerable<Measure> Run()
    {
        var levels = SoundLibrary.Scores.Where(score => inLevels.Contains(score.AllNames[0])).ToList();
        foreach (var score in levels)
        {
            var minutes = score.ReadBars().Count * score.SecondsPerBar / 60;
            yield return new($"length of {score.AllNames[0]}", $"{minutes:0.0} minutes", "3 to 4", minutes is >= 3 and <= 4);
        }
        foreach (var score in SoundLibrary.Scores)
        {
            Score[] forms = [score, .. Arrangements.All.Select(score.Arrange)];
            var (pattern, times) = forms.Select(FindMostFrequentPattern).MaxBy(form => form.Times);
            yield return new($"{score.AllNames[0]}: most frequent pattern in 10 minutes", $"{times:0} times ({pattern})", "at most 40", times <= 40);
            var longestTuneSeconds = forms.Max(FindLongestTune);
            yield return new("  its longest tune without a rest", $"{longestTuneSeconds:0} s", "at most 120", longestTuneSeconds <= 120);
        }

        // Check the arrangement in a minor key, too.
        List<Score> scores = [.. levels, .. levels.Select(score => score.Arrange(Arrangements.Halloween))];
        var match = SoundEffects.All.First(effect => effect.AllNames.Contains("mergeSound"));
        for (var step = 0; step < match.Steps; step++)
        {
            var share = scores.Max(score => GetClashShare(score, match, step)) * 100;
            yield return new($"match {step + 1} of a chain beside a sounding note", $"{share:0.0} % of the time", "at most 5", share <= 5);
        }
        var (worst, most) = SoundEffects.All.Where(effect => !effect.DucksMusic)
            .Select(effect => (effect.AllNames[0], Share: scores.Max(score => GetClashShare(score, effect, 0)) * 100)).MaxBy(each => each.Share);
        yield return new("any other effect beside a sounding note", $"{most:0.0} % of the time ({worst})", "at most 5", most <= 5);
    }

    /// <summary>Returns the most frequent bar of any musician, and how often it is heard in <see cref="PlayTime"/> seconds. Bars with fewer than
    /// three notes do not count.</summary>
    static (string Pattern, double Times) FindMostFrequentPattern(Score score)
    {
        var bars = score.ReadBars();
        var most = score.Musicians.SelectMany(musician =>
            bars.Select((bar, i) => (musician.Name, Words: bar.GetWords(musician, i, score.BeatsPerBar))))
            .Where(row => row.Words.Count(IsNote) >= 3).CountBy(row => $"{row.Name}: {string.Join(' ', row.Words)}").MaxBy(row => row.Value);
        return ($"{score.AllNames[0]}, {most.Key}", most.Value * PlayTime / (bars.Count * score.SecondsPerBar));
    }

    /// <summary>Returns the longest time without a rest, in seconds. A rest has at least two bars in which no melody fills more than half of the bar.
    /// In the scores, melodies consist of notes, and accompaniments of chord numbers.</summary>
    static double FindLongestTune(Score score)
    {
        var leaders =
            score.Musicians.Where(musician => musician.Instrument is not FilteredNoise && !background.Contains(musician.Instrument)).ToList();
        var isStill = score.ReadBars().ConvertAll(bar =>
            !leaders.Any(leader => bar.Rows.GetValueOrDefault(leader.Name) is { } row && row.Any(word => char.IsLetter(word[0]))
                && row.Count(word => word != ".") * 2 > row.Length));
        var (longest, length) = (0, 0);
        // Go through the music twice, because it loops.
        for (var i = 0; i < 2 * isStill.Count; i++)
        {
            var isRest = isStill[i % isStill.Count] && (isStill[(i + 1) % isStill.Count] || isStill[(i + isStill.Count - 1) % isStill.Count]);
            longest = Math.Max(longest, length = isRest ? 0 : length + 1);
        }
        return longest * score.SecondsPerBar;
    }

    static bool IsNote(string word) => word is not ("." or "-");

    /// <summary>Returns the share of the music in which a note of the effect would be a semitone away from a sounding one.</summary>
    static double GetClashShare(Score score, SoundEffect effect, int step)
    {
        var own = effect.Tunes.SelectMany(tune => effect.Notes(tune, step)).Select(note => note.To % 12).Distinct().ToList();
        var bars = score.ReadBars();
        var moments = new bool[(int)(bars.Count * score.SecondsPerBar * 20)];
        foreach (var musician in score.Musicians.Where(musician => musician.Instrument is not FilteredNoise
            && musician.Instrument != Instruments.Drum))
        {
            foreach (var note in score.Perform(musician, bars).Where(note => own.Any(key => Math.Abs(key - note.From % 12) is 1 or 11)))
            {
                var end = note.Start + (musician.Instrument.Rings ? Math.Min(MaxRingTime, musician.Instrument.Duration(note)) : note.Length);
                for (var moment = (int)(note.Start * 20); moment < end * 20; moment++) moments[moment % moments.Length] = true;
            }
        }
        return moments.Count(isClash => isClash) / (double)moments.Length;
    }
}
