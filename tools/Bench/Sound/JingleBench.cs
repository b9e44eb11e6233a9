using Trillium.Board;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Checks that the jingles of important moments differ in rhythm and melody.</summary>
static class JingleBench
{
    static readonly (string Moment, string Sound)[] moments =
    [
        ("triple", "mergeSound"), ("last tile", "levelComplete"), ("win screen", "LevelComplete"), ("loss", "levelFailed"),
        ("chest", "Sparkly Fairy Magic 2"), ("present", "activate_bonus"), ("doubled stars", "Sound -009"), ("pass", "sound_active_pass"),
        ("race opens", "TournamentOpen"), ("race's end", "Finish"), ("new tiles", "Game Bonus_2_Points"),
    ];

    public static Metric Run()
    {
        (string Moment, List<(int, int)> Intervals)[] tunes =
            [.. moments.Select(moment => (moment.Moment, GetIntervals(GetMelody(moment.Sound)))), ("combo", GetIntervals(GetComboNotes()))];
        var (pair, difference) = tunes
            .SelectMany((one, i) =>
                tunes[..i].Select(other => (Pair: $"{other.Moment}, {one.Moment}", Difference: GetDifference(one.Intervals, other.Intervals))))
            .MinBy(pair => pair.Difference);
        return new("great moments that are most alike", $"{difference:0%} of the tune differs ({pair})", "at least half", difference >= 0.5);
    }

    /// <summary>Returns the notes of the instrument that plays most often, because it has the melody.</summary>
    static IEnumerable<Note> GetMelody(string sound)
    {
        var effect = SoundEffects.All.First(effect => effect.AllNames.Contains(sound));
        return effect.Tunes.Select(tune => effect.ReadNotes(tune)).MaxBy(notes => notes.CountBy(note => note.Start).Count())!;
    }

    /// <summary>Returns the first note of each sound in a chain of quick matches.</summary>
    static IEnumerable<Note> GetComboNotes()
    {
        var chain = new ComboChain();
        for (var match = 0; match < 12; match++)
        {
            chain.AddMatch();
            var key = Kit.EffectScale.Raise(Tuning.Key("d4"), chain.Step);
            yield return new(match, 1, key, key, 1);
        }
    }

    /// <summary>Returns the steps between the notes of a melody: the direction, and the time as a multiple of the shortest step.</summary>
    static List<(int Direction, int Length)> GetIntervals(IEnumerable<Note> notes)
    {
        var tune = notes.GroupBy(note => note.Start, (start, chord) => (Start: start, Key: chord.Max(note => note.From)))
            .OrderBy(note => note.Start).ToList();
        var steps = tune.Zip(tune.Skip(1), (from, to) => (Direction: Math.Sign(to.Key - from.Key), Time: to.Start - from.Start)).ToList();
        return steps.ConvertAll(step => (step.Direction, (int)Math.Round(step.Time / steps.Min(each => each.Time))));
    }

    /// <summary>Returns the edit distance of two melodies, as a share of the longer one.</summary>
    static double GetDifference(List<(int, int)> one, List<(int, int)> other)
    {
        var distances = Enumerable.Range(0, other.Count + 1).ToArray();
        for (var i = 0; i < one.Count; i++)
        {
            var diagonal = distances[0]++;
            for (var j = 0; j < other.Count; j++)
            {
                var substitution = diagonal + (one[i] == other[j] ? 0 : 1);
                (diagonal, distances[j + 1]) = (distances[j + 1], Math.Min(substitution, 1 + Math.Min(distances[j], distances[j + 1])));
            }
        }
        return distances[^1] / (double)Math.Max(one.Count, other.Count);
    }
}
