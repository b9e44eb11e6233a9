using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Finds the number of kinds that makes a level as hard as its place in the plan asks for: the more kinds, the harder.</summary>
static class Tuner
{
    /// <summary>After losses some are taken away, and still the board should be colourful.</summary>
    const int FewestKinds = 7;

    const int MostKinds = 18, MostKindsAtFirst = 14;

    /// <summary>Games that tell roughly how hard a number of kinds is.</summary>
    const int FewGames = 30;

    /// <summary>A level may be won this much more or less often than it should.</summary>
    const double Tolerance = 0.06;

    /// <summary>The level with its kinds; none when no number of kinds makes it as hard as it should be, without a wall for the hasty and without
    /// luck.</summary>
    /// <param name="odds">How a casual player comes to it.</param>
    /// <param name="bounds">The least and the most share of games that he may win.</param>
    public static TunedLevel? Tune(PlannedLevel level, int number, StreakOdds odds, (double Least, double Most) bounds)
    {
        var layout = new BoardLayout(level.ToLevel());
        var wanted = Math.Clamp(Curve.WinShare(number), bounds.Least, bounds.Most);
        var roughly = new TriedLevel(number, layout, Player.Casual, FewGames);
        var (kinds, most) = (FewestKinds, Math.Min(number <= 30 ? MostKindsAtFirst : MostKinds, roughly.MostKinds));
        while (kinds < most)
        {
            var middle = (kinds + most) / 2;
            if (1 / roughly.Play(odds, middle).Games <= wanted) most = middle;
            else kinds = middle + 1;
        }
        var casual = new TriedLevel(number, layout, Player.Casual, PlayedCurve.Games);
        if (WinShare(kinds) < wanted - Tolerance / 2 && kinds > FewestKinds) kinds--;
        var share = WinShare(kinds);
        if (share < bounds.Least || share > bounds.Most || Math.Abs(share - wanted) > Tolerance) return null;

        var hasty = new TriedLevel(number, layout, Player.Hasty, PlayedCurve.Games);
        var isRight = hasty.With(kinds).WinShare >= CurveRules.HastyWins(number)
            && hasty.With(kinds + StreakTable.AfterLosses(number)).WinShare >= CurveRules.HastyWinsHelped(number)
            && PlayedLevel.Simulate(number, layout, kinds, Player.Clever, PlayedCurve.CleverGames).WinShare >= CurveRules.CleverWins;
        return isRight ? new(level with { Kinds = kinds }, share, casual.Play(odds, kinds).Next) : null;

        double WinShare(int kinds) => 1 / casual.Play(odds, kinds).Games;
    }
}
