namespace Trillium.Tools;

/// <summary>What the levels must be for those who play them, from the first to the last: a gentle start, no wall, no luck, tests with rests
/// between, ever larger boards, and danger up to the last tiles.</summary>
static class CurveRules
{
    /// <summary>The least share of games that the clever player wins: what he loses more often is luck.</summary>
    public const double CleverWins = 0.85;

    /// <summary>The share of games that a casual player wins in each ten, while the game follows his streaks.</summary>
    static readonly (double Least, double Most) casualWins = (0.78, 0.92);

    /// <summary>From here on the fifth and the tenth level of each ten are tests.</summary>
    public const int FirstTests = 30;

    /// <summary>No board after level 100 is smaller.</summary>
    const int FewestTiles = 45;

    /// <summary>A board with so many open tiles looks like a white plate. A few in a hundred are a change.</summary>
    public const int Plate = 35;
    const int MostPlates = 30;

    const double LateLosses = 0.25;

    /// <summary>The least share of games that the hasty player wins of a level, while he is new, and after some losses.</summary>
    public static double HastyWins(int level) => level switch { <= 30 => 0.3, <= 40 => 0.25, _ => 0 };
    public static double HastyWinsHelped(int level) => level switch { <= 10 => 0.8, <= 40 => 0.5, _ => 0.3 };

    public static IEnumerable<string> Violations(PlayedCurve curve)
    {
        foreach (var level in curve.Sensible.Levels.Take(10))
            if (level.WinShare < 0.97) yield return $"level {level.Number}: a first level that a sensible player may lose";
        foreach (var (level, helped) in curve.Hasty.Levels.Zip(curve.Hasty.Helped))
            if (level.WinShare < HastyWins(level.Number) || helped.WinShare < HastyWinsHelped(level.Number))
                yield return $"level {level.Number}: a wall for the hasty, won {level.WinShare:0%}, after losses {helped.WinShare:0%}";
        foreach (var level in curve.Clever)
            if (level.WinShare < CleverWins) yield return $"level {level.Number}: luck, for the clever player wins only {level.WinShare:0%}";

        foreach (var (index, ten) in curve.Casual.WinShares.Chunk(10).Index().Skip(FirstTests / 10))
        {
            if (PlayedRoad.Mean(ten) is var share && (share < casualWins.Least || share > casualWins.Most))
                yield return $"levels from {10 * index + 1}: a casual player wins {share:0%}";
            if (ten[..4].Concat(ten[5..9]).Min() <= ten[4] || ten[4] <= ten[9])
                yield return $"levels from {10 * index + 1}: the fifth and the tenth are not the hardest";
        }

        foreach (var (index, tiles) in curve.Tiles.Index().Skip(100))
            if (tiles < FewestTiles) yield return $"level {index + 1}: only {tiles} tiles";
        var hundreds = curve.Tiles.Chunk(100).Select(hundred => hundred.Average()).ToList();
        for (var i = 1; i < hundreds.Count; i++)
            if (i < Curve.Summit / 100 ? hundreds[i] <= hundreds[i - 1] : hundreds[i] < 0.9 * hundreds[Curve.Summit / 100 - 1])
                yield return $"levels from {i * 100 + 1}: boards grow smaller";
        foreach (var (index, hundred) in curve.OpenTiles.Chunk(100).Index())
            if (hundred.Count(open => open >= Plate) is > MostPlates and var plates) yield return $"levels from {index * 100 + 1}: {plates} white plates";

        if (curve.Casual.LateShare is < LateLosses and var late) yield return $"only {late:0%} of the losses are close ones";
    }
}
