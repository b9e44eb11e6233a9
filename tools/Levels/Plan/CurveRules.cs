namespace Trillium.Tools;

/// <summary>What the levels must be for those who play them, from the first to the last: a gentle start, no wall, no luck, a test at the end
/// of each ten, ever larger boards, and danger up to the last tiles.</summary>
static class CurveRules
{
    /// <summary>The least share of games that the clever player wins: what he loses more often is luck.</summary>
    public const double CleverWins = 0.85;

    /// <summary>No board after level 100 is smaller.</summary>
    public const int FewestTiles = 45;

    const double LateLosses = 0.25;

    /// <summary>The least share of games that the hasty player wins after some losses.</summary>
    public static double HastyWinsHelped(int level) => level switch { <= 10 => 0.8, <= 15 => 0.5, <= 30 => 0.4, _ => 0.15 };

    public static IEnumerable<string> Violations(PlayedCurve curve)
    {
        foreach (var level in curve.Sensible.Take(10))
            if (level.WinShare < 0.97) yield return $"level {level.Number}: a first level that a sensible player may lose";
        foreach (var level in curve.HastyHelped)
            if (level.WinShare < HastyWinsHelped(level.Number)) yield return $"level {level.Number}: a wall for the hasty, won {level.WinShare:0%}";
        foreach (var (from, to, least) in ((int, int, double)[])[(11, 15, 0.6), (16, 30, 0.4)])
            if (curve.Hasty[(from - 1)..to].Average(level => level.WinShare) is var share && share < least)
                yield return $"levels {from} to {to}: the hasty player wins {share:0%} instead of {least:0%}";
        foreach (var level in curve.Clever)
            if (level.WinShare < CleverWins) yield return $"level {level.Number}: luck, for the clever player wins only {level.WinShare:0%}";

        foreach (var (index, ten) in curve.AverageShares.Chunk(10).Index().Skip(1))
            if (ten[..^1].Min() <= ten[^1]) yield return $"level {10 * index + 10}: not the hardest of its ten";
        foreach (var (index, tiles) in curve.Tiles.Index().Skip(100))
            if (tiles < FewestTiles) yield return $"level {index + 1}: only {tiles} tiles";
        var hundreds = curve.Tiles.Take(Curve.Summit).Chunk(100).Select(hundred => hundred.Average()).ToList();
        for (var i = 1; i < hundreds.Count; i++)
            if (hundreds[i] <= hundreds[i - 1]) yield return $"levels {i * 100 + 1} to {i * 100 + 100}: boards do not grow";

        var late = PlayedCurve.LateShare(curve.Sensible);
        if (late < LateLosses) yield return $"only {late:0%} of the losses are close ones";
    }
}
