namespace Trillium.Tools;

/// <summary>How hard and how large levels should be along the way: a slow climb with a steady rhythm of easy and hard ones.</summary>
static class Curve
{
    /// <summary>Up to here levels grow harder and larger. After it they stay as they are.</summary>
    public const int Summit = 600;

    const double Tolerance = 0.05;

    /// <summary>Ease of the ten levels of a round: above 0 easier than its surroundings, below 0 harder; the fifth and the tenth are tests.</summary>
    static readonly double[] rhythm = [0.7, 0.4, 0.1, 0.5, -1.0, 0.7, 0.4, 0.1, 0.5, -1.6];

    /// <summary>The share of games that most people should win, while the game follows their streaks. No other level of ten is as hard as the fifth,
    /// and that is not as hard as the tenth.</summary>
    public static (double Least, double Most) WinShares(int number)
    {
        var wanted = number switch { <= 15 => 0.93, <= 30 => 0.92 + 0.02 * Ease(number), _ => 0.87 - 0.02 * Along(number) + 0.05 * Ease(number) };
        return number <= 30 ? (wanted - Tolerance, 1) : (number % 10) switch
        {
            0 => (0.68, 0.75),
            5 => (0.765, 0.81),
            _ => (Math.Max(0.825, wanted - Tolerance), wanted + Tolerance),
        };
    }

    public static double Tiles(int number) => (56 + 48 * Math.Sqrt(Along(number))) * (1 - 0.12 * Ease(number));

    /// <summary>Hidden tiles at the bottom of a level: few, for whoever leaves them to the end has a wall before them.</summary>
    public static int Buried(int number) => number > 30 && Ease(number) < 0.5 ? PlanRules.MostBuried : 0;

    /// <summary>Chained pairs at the bottom of every second level, which keep it open to its end.</summary>
    public static int Bound(int number) => number <= 60 || number % 2 > 0 ? 0 : number % 10 == 0 ? 4 : 2;

    /// <summary>From 0 for the first level to 1 at the summit and after it.</summary>
    public static double Along(int number) => Math.Min(1, (double)number / Summit);

    static double Ease(int number) => rhythm[(number - 1) % rhythm.Length];
}
