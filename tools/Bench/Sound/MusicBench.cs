using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Reads the scores as a musician would: does the music wear, and does what happens over it sound in tune?</summary>
static class MusicBench
{
    /// <summary>What is heard while a level is played.</summary>
    static readonly string[] inLevels = ["MusicBG2", "MusicBG3", "Christmas_Night"];

    /// <summary>A struck note is heard so long at the most, in seconds: what still rings then is covered by others.</summary>
    const double LongestRing = 1;

    const double PlayTime = 600;

    /// <summary>They keep the time, or sing far off.</summary>
    static readonly Instrument[] behind =
    [
        Instruments.Bass, Instruments.Drum, Instruments.Knock, Instruments.Triangle, Instruments.Sleigh, Instruments.Bird, Instruments.Drop,
    ];

    public static IEnumerable<Measure> Run()
    {
        var levels = SoundBook.Scores.Where(score => inLevels.Contains(score.AllNames[0])).ToList();
        foreach (var score in levels)
        {
            var minutes = score.Bars().Count * score.SecondsPerBar / 60;
            yield return new($"length of {score.AllNames[0]}", $"{minutes:0.0} minutes", "3 to 4", minutes is >= 3 and <= 4);
        }
        foreach (var score in SoundBook.Scores)
        {
            Score[] forms = [score, .. Arrangements.All.Select(score.In)];
            var (pattern, times) = forms.Select(MostFrequentPattern).MaxBy(form => form.Times);
            yield return new($"{score.AllNames[0]}: most frequent pattern in 10 minutes", $"{times:0} times ({pattern})", "at most 40", times <= 40);
            var tune = forms.Max(LongestTune);
            yield return new("  its longest tune without a rest", $"{tune:0} s", "at most 120", tune <= 120);
        }

        // In a friendly minor, too, nothing may rub.
        List<Score> scores = [.. levels, .. levels.Select(score => score.In(Arrangements.Halloween))];
        var match = SoundEffects.All.First(effect => effect.AllNames.Contains("mergeSound"));
        for (var step = 0; step < match.Steps; step++)
        {
            var share = scores.Max(score => Clashes(score, match, step)) * 100;
            yield return new($"match {step + 1} of a chain beside a sounding note", $"{share:0.0} % of the time", "at most 5", share <= 5);
        }
        var (worst, most) = SoundEffects.All.Where(effect => !effect.IsSolo)
            .Select(effect => (effect.AllNames[0], Share: scores.Max(score => Clashes(score, effect, 0)) * 100)).MaxBy(each => each.Share);
        yield return new("any other effect beside a sounding note", $"{most:0.0} % of the time ({worst})", "at most 5", most <= 5);
    }

    /// <summary>How often the busiest bar of one musician returns in so much play; a bar with less than three notes is no pattern.</summary>
    static (string Pattern, double Times) MostFrequentPattern(Score score)
    {
        var bars = score.Bars();
        var most = score.Musicians.SelectMany(musician => bars.Select((bar, i) => (musician.Name, Words: bar.Words(musician, i, score.BeatsPerBar))))
            .Where(row => row.Words.Count(IsNote) >= 3).CountBy(row => $"{row.Name}: {string.Join(' ', row.Words)}").MaxBy(row => row.Value);
        return ($"{score.AllNames[0]}, {most.Key}", most.Value * PlayTime / (bars.Count * score.SecondsPerBar));
    }

    /// <summary>The seconds from one rest to the next. For two bars or longer nobody has a tune then that fills more than half of them. A tune is
    /// written in notes, what goes along with it in numbers of its chord.</summary>
    static double LongestTune(Score score)
    {
        var leaders = score.Musicians.Where(musician => musician.Instrument is not Breath && !behind.Contains(musician.Instrument)).ToList();
        var isStill = score.Bars().ConvertAll(bar =>
            !leaders.Any(leader => bar.Rows.GetValueOrDefault(leader.Name) is { } row && row.Any(word => char.IsLetter(word[0]))
                && row.Count(word => word != ".") * 2 > row.Length));
        var (longest, length) = (0, 0);
        // Twice, for it goes round in a circle.
        for (var i = 0; i < 2 * isStill.Count; i++)
        {
            var isRest = isStill[i % isStill.Count] && (isStill[(i + 1) % isStill.Count] || isStill[(i + isStill.Count - 1) % isStill.Count]);
            longest = Math.Max(longest, length = isRest ? 0 : length + 1);
        }
        return longest * score.SecondsPerBar;
    }

    static bool IsNote(string word) => word is not ("." or "-");

    /// <summary>The share of the piece in which a note of the effect would lie a semitone beside one that sounds.</summary>
    static double Clashes(Score score, SoundEffect effect, int step)
    {
        var own = effect.Tunes.SelectMany(tune => effect.Notes(tune, step)).Select(note => note.To % 12).Distinct().ToList();
        var bars = score.Bars();
        var moments = new bool[(int)(bars.Count * score.SecondsPerBar * 20)];
        foreach (var musician in score.Musicians.Where(musician => musician.Instrument is not Breath && musician.Instrument != Instruments.Drum))
        {
            foreach (var note in score.Perform(musician, bars).Where(note => own.Any(key => Math.Abs(key - note.From % 12) is 1 or 11)))
            {
                var end = note.Start + (musician.Instrument.Rings ? Math.Min(LongestRing, musician.Instrument.Duration(note)) : note.Length);
                for (var moment = (int)(note.Start * 20); moment < end * 20; moment++) moments[moment % moments.Length] = true;
            }
        }
        return moments.Count(isClash => isClash) / (double)moments.Length;
    }
}
