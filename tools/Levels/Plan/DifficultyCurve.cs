namespace Trillium.Tools;

/// <summary>Defines how hard and how large each level should be.</summary>
static class DifficultyCurve
{
    /// <summary>Up to this level, average difficulty and size increase. After it they stay the same.</summary>
    public const int LastIncrease = 600;

    const double Tolerance = 0.05;

    /// <summary>Ease of the levels within each ten: above 0 they are easier than average, below 0 harder.</summary>
    static readonly double[] rhythm = [0.7, 0.4, 0.1, 0.5, -1.0, 0.7, 0.4, 0.1, 0.5, -1.6];

    /// <summary>Returns the range in which the win rate of eager players should be.</summary>
    public static (double Min, double Max) GetTargetWinRateRange(int level)
    {
        var target =
            level switch { <= 15 => 0.93, <= 30 => 0.92 + 0.02 * GetEase(level), _ => 0.87 - 0.02 * GetProgress(level) + 0.05 * GetEase(level) };
        return level <= 30 ? (target - Tolerance, 1) : (level % 10) switch
        {
            0 => (0.68, 0.75),
            5 => (0.765, 0.81),
            _ => (Math.Max(0.825, target - Tolerance), target + Tolerance),
        };
    }

    public static double GetTargetTileCount(int level) => (56 + 48 * Math.Sqrt(GetProgress(level))) * (1 - 0.12 * GetEase(level));

    /// <summary>Returns the number of covered tiles with a hidden picture. There are few, because players who leave them to the end can hardly
    /// win.</summary>
    public static int GetBuriedHiddenTiles(int level) => level > 30 && GetEase(level) < 0.5 ? PlanRules.MaxBuriedHiddenTiles : 0;

    /// <summary>Returns the number of chained pairs with a covered tile.</summary>
    public static int GetBuriedChains(int level) => level <= 60 || level % 2 > 0 ? 0 : level % 10 == 0 ? 4 : 2;

    /// <summary>Returns how far the difficulty has increased at this level, from 0 to 1.</summary>
    public static double GetProgress(int level) => Math.Min(1, (double)level / LastIncrease);

    static double GetEase(int level) => rhythm[(level - 1) % rhythm.Length];
}
