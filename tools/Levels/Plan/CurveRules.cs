namespace Trillium.Tools;

/// <summary>Rules for the simulated results of all levels, such as minimum win rates.</summary>
static class CurveRules
{
    /// <summary>Minimum win rate of the clever player. If it is lower, the level depends too much on luck.</summary>
    public const double MinCleverWinRate = 0.85;

    /// <summary>Accepted shares of won games in ten levels for eager players, who like to take tiles with a hidden picture.</summary>
    static readonly (double Min, double Max) eagerWinRates = (0.78, 0.92);
    /// <summary>Minimum share of won games in ten levels for indifferent players, who treat a tile with a hidden picture like one that matches no
    /// other.</summary>
    const double MinIndifferentWinRate = 0.75;

    /// <summary>Minimum win rate of casual players in each level, so that they need at most three games for it on average.</summary>
    public const double MinCasualWinRate = 0.35;

    /// <summary>After this level, the fifth and the tenth of each ten levels are the hardest.</summary>
    public const int LastEasyLevel = 30;

    /// <summary>After level <c>LastSmallLevel</c>, boards have at least <c>MinTiles</c> tiles.</summary>
    public const int LastSmallLevel = 100, MinTiles = 45;

    /// <summary>With at least this number of uncovered tiles, a board looks like a plain white area.</summary>
    public const int PlainBoardUncoveredTiles = 35;
    const int MaxPlainBoardsInHundred = 30;

    /// <summary>Minimum share of close losses (with few tiles left) among all losses.</summary>
    const double MinCloseLossShare = 0.35;

    /// <summary>Returns the minimum win rate of the hasty player, who must be able to win the first levels.</summary>
    public static double GetMinHastyWinRate(int level) => level switch { <= 30 => 0.3, <= 40 => 0.25, _ => 0 };
    public static double GetMinHastyWinRateAfterLosses(int level) => level switch { <= 10 => 0.8, <= 40 => 0.5, _ => 0.3 };

    public static bool IsAcceptableForEager(double[] winRates) =>
        PlayerResults.GetWinRate(winRates) is var winRate && winRate >= eagerWinRates.Min && winRate <= eagerWinRates.Max
        && AreAllEasyEnough(winRates);

    public static bool IsAcceptableForIndifferent(double[] winRates) =>
        PlayerResults.GetWinRate(winRates) >= MinIndifferentWinRate && AreAllEasyEnough(winRates);

    public static bool AreAllEasyEnough(double[] winRates) => winRates.Min() >= MinCasualWinRate;

    public static IEnumerable<string> FindViolations(SimulatedCurve curve)
    {
        foreach (var level in curve.JudgedLevels)
        {
            var number = level.Number;
            if (number <= 10 && level.Sensible.WinRate < 0.97)
                yield return $"level {number}: too hard for a beginner, as a sensible player wins only {level.Sensible.WinRate:0%}";
            if (level.Hasty.WinRate < GetMinHastyWinRate(number) || level.HastyAfterLosses.WinRate < GetMinHastyWinRateAfterLosses(number))
                yield return
                    $"level {number}: too hard for hasty players, who win {level.Hasty.WinRate:0%}, after losses {level.HastyAfterLosses.WinRate:0%}";
            if (level.Clever.WinRate < MinCleverWinRate)
                yield return $"level {number}: depends on luck, as the clever player wins only {level.Clever.WinRate:0%}";
        }

        foreach (var (index, ten) in curve.Eager.WinRates.Chunk(10).Index().Skip(LastEasyLevel / 10))
        {
            if (!IsAcceptableForEager(ten))
                yield return $"levels from {10 * index + 1}: eager players win {PlayerResults.GetWinRate(ten):0%}, the hardest level {ten.Min():0%}";
            // A sample has too few games to determine which levels are the hardest.
            if (!curve.IsSample && (ten[..4].Concat(ten[5..9]).Min() <= ten[4] || ten[4] <= ten[9]))
                yield return $"levels from {10 * index + 1}: the fifth and the tenth are not the hardest";
        }
        foreach (var (index, ten) in curve.Indifferent.WinRates.Chunk(10).Index())
            if (!IsAcceptableForIndifferent(ten))
                yield return $"levels from {10 * index + 1}: indifferent players win {PlayerResults.GetWinRate(ten):0%}, "
                    + $"the hardest level {ten.Min():0%}";
        foreach (var (index, winRate) in curve.Wary.WinRates.Index())
            if (winRate < MinCasualWinRate) yield return $"level {index + 1}: too hard for wary players, who need {1 / winRate:0.0} games";

        foreach (var (index, tileCount) in curve.TileCounts.Index().Skip(LastSmallLevel))
            if (tileCount < MinTiles) yield return $"level {index + 1}: only {tileCount} tiles";
        var averageTileCounts = curve.TileCounts.Chunk(100).Select(hundred => hundred.Average()).ToList();
        for (var i = 1; i < averageTileCounts.Count; i++)
            if (i < DifficultyCurve.LastIncrease / 100 ? averageTileCounts[i] <= averageTileCounts[i - 1]
                : averageTileCounts[i] < 0.9 * averageTileCounts[DifficultyCurve.LastIncrease / 100 - 1])
                yield return $"levels from {i * 100 + 1}: boards become smaller";
        foreach (var (index, hundred) in curve.UncoveredTileCounts.Chunk(100).Index())
            if (hundred.Count(uncoveredCount => uncoveredCount >= PlainBoardUncoveredTiles) is > MaxPlainBoardsInHundred and var plainBoards)
                yield return $"levels from {index * 100 + 1}: {plainBoards} boards look like a plain white area";

        if (curve.Eager.CloseLossShare is < MinCloseLossShare and var closeShare) yield return $"only {closeShare:0%} of the losses are close ones";
    }
}
