using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>All levels as one player finds them who plays them in their order.</summary>
sealed class PlayedRoad
{
    readonly List<PlayedLevel> levels = [];

    /// <param name="isRight">Whether ten win shares are as they should be. If they are not after a few games, those ten are looked at
    /// closely.</param>
    public PlayedRoad(
        string name, IReadOnlyList<BoardLayout> layouts, Func<SimulatedGame, Random, Player> player, int games, Func<double[], bool> isRight)
    {
        Name = name;
        var odds = StreakOdds.Newcomer;
        foreach (var ten in Try(layouts.Index(), games).Chunk(10))
        {
            var played = Play(ten, odds);
            if (games < PlayedCurve.Games && !isRight(played.WinShares))
                played = Play(Try(layouts.Index().Skip(levels.Count).Take(ten.Length), PlayedCurve.Games), odds);
            WinShares.AddRange(played.WinShares);
            levels.AddRange(played.Levels);
            odds = played.Next;
        }

        TriedLevel[] Try(IEnumerable<(int Index, BoardLayout Layout)> some, int games) => [.. some.AsParallel().AsOrdered().Select(level =>
        {
            var tried = new TriedLevel(level.Index + 1, level.Layout, player, games);
            // Whatever streaks a player may bring: what they need is played here, many levels at a time.
            tried.Play(StreakOdds.Usual, tried.PlannedKinds);
            return tried;
        })];
    }

    public string Name { get; }

    /// <summary>The share of the games won of each level, which is dealt with more or fewer kinds after streaks.</summary>
    public List<double> WinShares { get; } = [];

    /// <summary>The share of the lost games in which only the last fifth of the tiles was left.</summary>
    public double LateShare => (double)levels.Sum(level => level.LateLosses) / levels.Sum(level => level.Losses);

    /// <summary>The share of all games won, by their number and not by that of the levels.</summary>
    public static double Mean(IEnumerable<double> winShares) => 1 / winShares.Average(share => 1 / share);

    public override string ToString() =>
        $"{Name,-11}  wins {Mean(WinShares):0%}, takes up to {WinShares.Max(share => 1 / share):0.0} games for a level; "
        + $"{LateShare:0%} of the losses are close ones";

    static (double[] WinShares, PlayedLevel[] Levels, StreakOdds Next) Play(TriedLevel[] ten, StreakOdds odds)
    {
        var shares = new double[ten.Length];
        foreach (var (index, level) in ten.Index())
        {
            (var tries, odds) = level.Play(odds, level.PlannedKinds);
            shares[index] = 1 / tries;
        }
        return (shares, [.. ten.Select(level => level.With(level.PlannedKinds))], odds);
    }
}
