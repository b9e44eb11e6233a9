using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Simulated results of one player who plays all levels in order.</summary>
sealed class PlayerResults
{
    readonly List<PlayedLevel> levels = [];

    /// <param name="areAcceptable">Whether the win rates of ten levels are acceptable. If they are not after a few games, these levels are simulated
    /// with more games.</param>
    public PlayerResults(
        string name, IReadOnlyList<BoardLayout> layouts, Func<SimulatedGame, Random, Player> createPlayer, int gameCount,
        Func<double[], bool> areAcceptable)
    {
        Name = name;
        var streaks = StreakProbabilities.Newcomer;
        foreach (var tenLevels in Simulate(layouts.Index(), gameCount).Chunk(10))
        {
            var results = Predict(tenLevels, streaks);
            if (gameCount < SimulatedCurve.Games && !areAcceptable(results.WinRates))
                results = Predict(Simulate(layouts.Index().Skip(levels.Count).Take(tenLevels.Length), SimulatedCurve.Games), streaks);
            WinRates.AddRange(results.WinRates);
            levels.AddRange(results.Levels);
            streaks = results.Next;
        }

        SimulatedLevel[] Simulate(IEnumerable<(int Index, BoardLayout Layout)> boards, int gameCount) =>
            [.. boards.AsParallel().AsOrdered().Select(board =>
            {
                var simulated = new SimulatedLevel(board.Index + 1, board.Layout, createPlayer, gameCount);
                // Simulate the games now, in parallel. The levels keep the results for later calls.
                simulated.Predict(StreakProbabilities.Average, simulated.PlannedKinds);
                return simulated;
            })];
    }

    public string Name { get; }

    /// <summary>Win rate of each level. Considers that the game changes the number of tile kinds after wins or losses in a row.</summary>
    public List<double> WinRates { get; } = [];

    /// <summary>Share of the lost games in which few tiles were left.</summary>
    public double CloseLossShare => (double)levels.Sum(level => level.CloseLossCount) / levels.Sum(level => level.LossCount);

    /// <summary>Returns the share of won games. It is the harmonic mean of the levels' win rates, because players repeat a lost level.</summary>
    public static double GetWinRate(IEnumerable<double> winRates) => 1 / winRates.Average(winRate => 1 / winRate);

    public override string ToString() =>
        $"{Name,-11}  wins {GetWinRate(WinRates):0%}, takes up to {WinRates.Max(winRate => 1 / winRate):0.0} games for a level; "
        + $"{CloseLossShare:0%} of the losses are close ones";

    static (double[] WinRates, PlayedLevel[] Levels, StreakProbabilities Next) Predict(SimulatedLevel[] tenLevels, StreakProbabilities streaks)
    {
        var winRates = new double[tenLevels.Length];
        foreach (var (index, level) in tenLevels.Index())
        {
            (var gamesToWin, streaks) = level.Predict(streaks, level.PlannedKinds);
            winRates[index] = 1 / gamesToWin;
        }
        return (winRates, [.. tenLevels.Select(level => level.GetResults(level.PlannedKinds))], streaks);
    }
}
