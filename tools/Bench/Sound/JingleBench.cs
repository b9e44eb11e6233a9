using Trillium.Board;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Tells whether each great moment can be known by its tune alone: hummed, without instruments and keys.</summary>
static class GreatMoments
{
    static readonly (string Moment, string Sound)[] moments =
    [
        ("triple", "mergeSound"), ("last tile", "levelComplete"), ("win screen", "LevelComplete"), ("loss", "levelFailed"),
        ("chest", "Sparkly Fairy Magic 2"), ("present", "activate_bonus"), ("doubled stars", "Sound -009"), ("pass", "sound_active_pass"),
        ("race opens", "TournamentOpen"), ("race's end", "Finish"), ("new tiles", "Game Bonus_2_Points"),
    ];

    public static Measure Run()
    {
        (string Moment, List<(int, int)> Moves)[] tunes =
            [.. moments.Select(moment => (moment.Moment, Moves(Melody(moment.Sound)))), ("combo", Moves(Combo()))];
        var (pair, share) = tunes
            .SelectMany((one, i) => tunes[..i].Select(other => (Pair: $"{other.Moment}, {one.Moment}", Share: Difference(one.Moves, other.Moves))))
            .MinBy(pair => pair.Share);
        return new("great moments that are most alike", $"{share:0%} of the tune differs ({pair})", "at least half", share >= 0.5);
    }

    /// <summary>What its busiest instrument plays.</summary>
    static IEnumerable<Note> Melody(string sound)
    {
        var effect = SoundEffects.All.First(effect => effect.AllNames.Contains(sound));
        return effect.Tunes.Select(tune => effect.Notes(tune)).MaxBy(notes => notes.CountBy(note => note.Start).Count())!;
    }

    /// <summary>One triple after the other, each as high as it sounds in its chain.</summary>
    static IEnumerable<Note> Combo()
    {
        var chain = new ComboChain();
        for (var match = 0; match < 12; match++)
        {
            chain.Match();
            var key = Kit.Melody.Climb(Tuning.Key("d4"), chain.Step);
            yield return new(match, 1, key, key, 1);
        }
    }

    /// <summary>From each note to the next: whether up, down or neither, and how much longer it takes than the shortest way.</summary>
    static List<(int Direction, int Length)> Moves(IEnumerable<Note> notes)
    {
        var tune = notes.GroupBy(note => note.Start, (start, chord) => (Start: start, Key: chord.Max(note => note.From)))
            .OrderBy(note => note.Start).ToList();
        var ways = tune.Zip(tune.Skip(1), (from, to) => (Direction: Math.Sign(to.Key - from.Key), Time: to.Start - from.Start)).ToList();
        return ways.ConvertAll(way => (way.Direction, (int)Math.Round(way.Time / ways.Min(each => each.Time))));
    }

    /// <summary>The share of the longer tune that has to be changed, added or left out to get the other.</summary>
    static double Difference(List<(int, int)> one, List<(int, int)> other)
    {
        var changes = Enumerable.Range(0, other.Count + 1).ToArray();
        for (var i = 0; i < one.Count; i++)
        {
            var before = changes[0]++;
            for (var j = 0; j < other.Count; j++)
            {
                var change = before + (one[i] == other[j] ? 0 : 1);
                (before, changes[j + 1]) = (changes[j + 1], Math.Min(change, 1 + Math.Min(changes[j], changes[j + 1])));
            }
        }
        return changes[^1] / (double)Math.Max(one.Count, other.Count);
    }
}
