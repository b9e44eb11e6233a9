namespace Trillium.Tools;

/// <summary>How hard and how large levels should be along the way: a slow climb with a steady rhythm of easy and hard ones.</summary>
static class Curve
{
    /// <summary>Up to here levels grow harder and larger. After it they stay as they are.</summary>
    public const int Summit = 600;

    /// <summary>Ease of the ten levels of a round: above 0 easier than its surroundings, below 0 harder; the fifth and the tenth are tests.</summary>
    static readonly double[] rhythm = [0.7, 0.4, 0.1, 0.5, -1.0, 0.7, 0.4, 0.1, 0.5, -1.6];

    /// <summary>The share of games that a casual player should win without boosters, while the game follows his streaks.</summary>
    public static double WinShare(int number) => number switch
    {
        <= 15 => 0.93,
        <= 30 => 0.92 + 0.02 * Ease(number),
        _ => 0.87 - 0.03 * Along(number) + 0.05 * Ease(number),
    };

    public static double Tiles(int number) => (56 + 48 * Math.Sqrt(Along(number))) * (1 - 0.12 * Ease(number));

    /// <summary>Hidden tiles at the bottom of a level, which keep it open to its end.</summary>
    public static int Buried(int number) => number <= 30 ? 0 : 4 + 2 * (int)Math.Round(2 * Along(number) - Ease(number));

    /// <summary>From 0 for the first level to 1 at the summit and after it.</summary>
    public static double Along(int number) => Math.Min(1, (double)number / Summit);

    static double Ease(int number) => rhythm[(number - 1) % rhythm.Length];
}
