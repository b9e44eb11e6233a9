using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Finds the number of kinds that makes a level as hard as its place in the plan asks for: the more kinds, the harder.</summary>
static class Tuner
{
    const int FewestKinds = 6, MostKinds = 18, MostKindsAtFirst = 14;

    /// <summary>Games that tell roughly how hard a number of kinds is.</summary>
    const int FewGames = 40;

    /// <summary>A level may be won this much more or less often than it should.</summary>
    const double Tolerance = 0.07;

    /// <summary>The level with its kinds and the share of games that an average player wins of it; none when no number of kinds makes it as hard
    /// as it should be, without a wall for the hasty and without luck.</summary>
    public static (PlannedLevel Level, double WinShare)? Tune(PlannedLevel level, int number, double atMost)
    {
        var layout = new BoardLayout(level.ToLevel());
        var wanted = Math.Min(Curve.WinShare(number), atMost);
        var fewest = FewestKinds;
        var most = Math.Min(Math.Min(number <= 30 ? MostKindsAtFirst : MostKinds, LevelRules.OwnedKinds(number)), layout.Tiles.Length / 3);
        while (fewest < most)
        {
            var kinds = (fewest + most) / 2;
            if (AverageShare(kinds, FewGames) <= wanted) most = kinds;
            else fewest = kinds + 1;
        }
        var share = AverageShare(fewest, PlayedCurve.Games);
        var isRight = share <= atMost
            && Math.Abs(share - wanted) <= Tolerance
            && WinShare(Player.Hasty, fewest + StreakTable.AfterLosses(number), PlayedCurve.Games) >= CurveRules.HastyWinsHelped(number)
            && WinShare(Player.Clever, fewest, PlayedCurve.CleverGames) >= CurveRules.CleverWins;
        return isRight ? (level with { Kinds = fewest }, share) : null;

        double AverageShare(int kinds, int games) => (WinShare(Player.Hasty, kinds, games) + WinShare(Player.Sensible, kinds, games)) / 2;

        double WinShare(Func<SimulatedGame, Random, Player> player, int kinds, int games) =>
            PlayedLevel.Simulate(number, layout, kinds, player, games).WinShare;
    }
}
