namespace Trillium.Tools;

/// <summary>Probabilities of the streaks (wins or losses in a row) with which a player begins a level. Streaks change the number of tile
/// kinds.</summary>
sealed class StreakProbabilities
{
    /// <summary>Longer streaks have no further effect.</summary>
    const int MaxStreak = 5;

    /// <summary>Maximum number of games for a level. The last one always counts as won.</summary>
    const int MaxGames = 30;

    /// <summary>Probability of each streak: a positive key is a number of wins in a row, a negative one a number of losses.</summary>
    readonly Dictionary<int, double> probabilities;

    StreakProbabilities(Dictionary<int, double> probabilities) => this.probabilities = probabilities;

    public static StreakProbabilities Newcomer { get; } = new(new() { [0] = 1 });

    /// <summary>Probabilities for an average player after some levels.</summary>
    public static StreakProbabilities Average { get; } = Enumerable.Range(1, 20)
        .Aggregate(Newcomer, (probabilities, level) => probabilities.Predict(level, _ => 0.85).Next);

    /// <summary>Returns the expected number of games to win a level, and the probabilities for the next level.</summary>
    /// <param name="getWinRate">Returns the win rate if the number of tile kinds changes by this amount.</param>
    public (double Games, StreakProbabilities Next) Predict(int level, Func<int, double> getWinRate)
    {
        var (expectedGames, afterWin, beforeGame) = (0.0, new Dictionary<int, double>(), probabilities);
        for (var game = 0; game < MaxGames; game++)
        {
            var afterLoss = new Dictionary<int, double>();
            foreach (var (streak, probability) in beforeGame)
            {
                expectedGames += probability;
                var winRate = game == MaxGames - 1 ? 1 : getWinRate(StreakTable.GetChange(level, streak));
                Add(afterWin, Math.Min(MaxStreak, Math.Max(0, streak) + 1), probability * winRate);
                Add(afterLoss, Math.Max(-MaxStreak, Math.Min(0, streak) - 1), probability * (1 - winRate));
            }
            beforeGame = afterLoss;
        }
        return (expectedGames, new(afterWin));
    }

    static void Add(Dictionary<int, double> distribution, int streak, double probability)
    {
        if (probability > 0) distribution[streak] = distribution.GetValueOrDefault(streak) + probability;
    }
}
