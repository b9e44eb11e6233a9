using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>All levels as one player finds them who plays them in their order.</summary>
sealed class PlayedRoad
{
    public PlayedRoad(string name, IEnumerable<BoardLayout> layouts, Func<SimulatedGame, Random, Player> player)
    {
        Name = name;
        var odds = StreakOdds.Newcomer;
        foreach (var (index, layout) in layouts.Index())
        {
            var (level, kinds) = (new TriedLevel(index + 1, layout, player, PlayedCurve.Games), layout.Level.ElementsPerLevel);
            (var tries, odds) = level.Play(odds, kinds);
            WinShares.Add(1 / tries);
            Levels.Add(level.With(kinds));
            Helped.Add(level.With(kinds + StreakTable.AfterLosses(index + 1)));
        }
    }

    public string Name { get; }

    /// <summary>The share of the games won of each level, which is dealt with more or fewer kinds after streaks.</summary>
    public List<double> WinShares { get; } = [];

    /// <summary>The levels dealt as planned, and as after some losses.</summary>
    public List<PlayedLevel> Levels { get; } = [];
    public List<PlayedLevel> Helped { get; } = [];

    /// <summary>The share of the lost games in which only the last fifth of the tiles was left.</summary>
    public double LateShare => (double)Levels.Sum(level => level.LateLosses) / Levels.Sum(level => level.Losses);

    /// <summary>The share of all games won, by their number and not by that of the levels.</summary>
    public static double Mean(IEnumerable<double> winShares) => 1 / winShares.Average(share => 1 / share);

    public override string ToString() =>
        $"{Name,-9}  wins {Mean(WinShares):0%}, takes up to {WinShares.Max(share => 1 / share):0.0} games for a level; {LateShare:0%} of the losses are close ones";
}
