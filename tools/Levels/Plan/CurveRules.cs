namespace Trillium.Tools;

/// <summary>What the levels must be for those who play them, from the first to the last: a gentle start, no wall, no luck, tests with rests
/// between, ever larger boards, and danger up to the last tiles.</summary>
static class CurveRules
{
    /// <summary>The least share of games that the clever player wins: what he loses more often is luck.</summary>
    public const double CleverWins = 0.85;

    /// <summary>The share of games that most people win in each ten, while the game follows their streaks: those who open hidden tiles eagerly, and
    /// the least of those who take them like any other.</summary>
    static readonly (double Least, double Most) eagerWins = (0.78, 0.92);
    const double IndifferentWins = 0.75;

    /// <summary>Nobody should need more than three games for a level.</summary>
    public const double Wall = 0.35;

    /// <summary>From here on the fifth and the tenth level of each ten are tests.</summary>
    public const int FirstTests = 30;

    /// <summary>From here on no board is smaller.</summary>
    public const int FirstLarge = 100, FewestTiles = 45;

    /// <summary>A board with so many open tiles looks like a white plate. A few in a hundred are a change.</summary>
    public const int Plate = 35;
    const int MostPlates = 30;

    const double LateLosses = 0.35;

    /// <summary>The least share of games that the hasty player wins of a level, while he is new, and after some losses.</summary>
    public static double HastyWins(int level) => level switch { <= 30 => 0.3, <= 40 => 0.25, _ => 0 };
    public static double HastyWinsHelped(int level) => level switch { <= 10 => 0.8, <= 40 => 0.5, _ => 0.3 };

    public static bool IsRightForEager(double[] ten) =>
        PlayedRoad.Mean(ten) is var share && share >= eagerWins.Least && share <= eagerWins.Most && HasNoWall(ten);

    public static bool IsRightForIndifferent(double[] ten) => PlayedRoad.Mean(ten) >= IndifferentWins && HasNoWall(ten);

    public static bool HasNoWall(double[] ten) => ten.Min() >= Wall;

    public static IEnumerable<string> Violations(PlayedCurve curve)
    {
        foreach (var level in curve.Judged)
        {
            var number = level.Number;
            if (number <= 10 && level.Sensible.WinShare < 0.97) yield return $"level {number}: a first level that a sensible player may lose";
            if (level.Hasty.WinShare < HastyWins(number) || level.HastyHelped.WinShare < HastyWinsHelped(number))
                yield return $"level {number}: a wall for the hasty, won {level.Hasty.WinShare:0%}, after losses {level.HastyHelped.WinShare:0%}";
            if (level.Clever.WinShare < CleverWins) yield return $"level {number}: luck, for the clever player wins only {level.Clever.WinShare:0%}";
        }

        foreach (var (index, ten) in curve.Eager.WinShares.Chunk(10).Index().Skip(FirstTests / 10))
        {
            if (!IsRightForEager(ten)) yield return $"levels from {10 * index + 1}: the eager win {PlayedRoad.Mean(ten):0%}, at least {ten.Min():0%}";
            // A few games do not tell that.
            if (!curve.IsSample && (ten[..4].Concat(ten[5..9]).Min() <= ten[4] || ten[4] <= ten[9]))
                yield return $"levels from {10 * index + 1}: the fifth and the tenth are not the hardest";
        }
        foreach (var (index, ten) in curve.Indifferent.WinShares.Chunk(10).Index())
            if (!IsRightForIndifferent(ten))
                yield return $"levels from {10 * index + 1}: the indifferent win {PlayedRoad.Mean(ten):0%}, at least {ten.Min():0%}";
        foreach (var (index, share) in curve.Wary.WinShares.Index())
            if (share < Wall) yield return $"level {index + 1}: a wall for the wary, who need {1 / share:0.0} games";

        foreach (var (index, tiles) in curve.Tiles.Index().Skip(FirstLarge))
            if (tiles < FewestTiles) yield return $"level {index + 1}: only {tiles} tiles";
        var hundreds = curve.Tiles.Chunk(100).Select(hundred => hundred.Average()).ToList();
        for (var i = 1; i < hundreds.Count; i++)
            if (i < Curve.Summit / 100 ? hundreds[i] <= hundreds[i - 1] : hundreds[i] < 0.9 * hundreds[Curve.Summit / 100 - 1])
                yield return $"levels from {i * 100 + 1}: boards grow smaller";
        foreach (var (index, hundred) in curve.OpenTiles.Chunk(100).Index())
            if (hundred.Count(open => open >= Plate) is > MostPlates and var plates)
                yield return $"levels from {index * 100 + 1}: {plates} white plates";

        if (curve.Eager.LateShare is < LateLosses and var late) yield return $"only {late:0%} of the losses are close ones";
    }
}
