namespace Trillium.Tools;

/// <summary>Defines how hard and how large each level should be: a slow increase, with a regular alternation of easy and hard levels.</summary>
static class DifficultyCurve
{
    /// <summary>Up to this level, difficulty and size increase. After it they stay the same.</summary>
    public const int LastIncrease = 600;

    const double Tolerance = 0.05;

    /// <summary>Relative ease of each ten levels: easier than average above 0, harder below 0. The fifth and the tenth are especially hard.</summary>
    static readonly double[] rhythm = [0.7, 0.4, 0.1, 0.5, -1.0, 0.7, 0.4, 0.1, 0.5, -1.6];

    /// <summary>Returns the range in which the win rate of most players should be, including the adjustments after streaks. Of each ten levels, the
    /// tenth is the hardest, and the fifth the second hardest.</summary>
    public static (double Min, double Max) GetWinRates(int number)
    {
        var target =
            number switch { <= 15 => 0.93, <= 30 => 0.92 + 0.02 * GetEase(number), _ => 0.87 - 0.02 * GetProgress(number) + 0.05 * GetEase(number) };
        return number <= 30 ? (target - Tolerance, 1) : (number % 10) switch
        {
            0 => (0.68, 0.75),
            5 => (0.765, 0.81),
            _ => (Math.Max(0.825, target - Tolerance), target + Tolerance),
        };
    }

    public static double GetTileCount(int number) => (56 + 48 * Math.Sqrt(GetProgress(number))) * (1 - 0.12 * GetEase(number));

    /// <summary>Returns the number of hidden tiles under others. There are few, because players who leave them to the end can hardly win.</summary>
    public static int GetBuriedHiddenTiles(int number) => number > 30 && GetEase(number) < 0.5 ? PlanRules.MaxBuried : 0;

    /// <summary>Returns the number of chained pairs under others, in every second level. They keep the result open until the end.</summary>
    public static int GetBuriedChains(int number) => number <= 60 || number % 2 > 0 ? 0 : number % 10 == 0 ? 4 : 2;

    /// <summary>Returns the progress of the increase, from 0 at the first level to 1 at the last increase.</summary>
    public static double GetProgress(int number) => Math.Min(1, (double)number / LastIncrease);

    static double GetEase(int number) => rhythm[(number - 1) % rhythm.Length];
}
