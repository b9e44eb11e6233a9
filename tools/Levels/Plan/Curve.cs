namespace Trillium.Tools;

/// <summary>How hard and how large levels should be along the way: a slow climb with a steady rhythm of easy and hard ones.</summary>
static class Curve
{
    /// <summary>Ease of the ten levels of a round: above 0 easier than its surroundings, below 0 harder; the tenth is the test.</summary>
    static readonly double[] rhythm = [0.8, 0.2, -0.3, 0.6, -0.8, 0.7, 0.1, -0.4, 0.4, -1.4];

    /// <summary>The share of games that a sensible player should win without boosters.</summary>
    public static double WinShare(int number) =>
        Math.Clamp(0.96 - 0.26 * Along(number) + Ease(number) * (0.08 + 0.22 * Along(number)), 0.2, 0.98);

    public static double Tiles(int number) => (56 + 48 * Math.Sqrt(Along(number))) * (1 - 0.15 * Ease(number));

    /// <summary>From 0 for the first level to 1 for the six hundredth and all after it.</summary>
    public static double Along(int number) => Math.Min(1, number / 600.0);

    static double Ease(int number) => rhythm[(number - 1) % rhythm.Length];
}
