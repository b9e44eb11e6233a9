
namespace Trillium.Tools;

/// <summary>Finds the number of kinds that makes a level as hard as its place in the plan asks for: the more kinds, the harder.</summary>
static class Tuner
{
    const int Games = 100, FewestKinds = 7, MostKinds = 24;

    /// <summary>A level may be won this much more or less often than it should.</summary>
    const double Tolerance = 0.12;

    /// <summary>The level with its kinds; none when no number of them makes it as hard or as easy as it should be.</summary>
    public static PlannedLevel? Tune(PlannedLevel level, int number)
    {
        var board = new BoardLayout(level.ToLevel());
        var wanted = Curve.WinShare(number);
        var fewest = FewestKinds;
        var most = Math.Min(Math.Min(MostKinds, LevelRules.OwnedKinds(number)), board.Tiles.Length / 3);
        while (fewest < most)
        {
            var kinds = (fewest + most + 1) / 2;
            if (WinShare(board, kinds) >= wanted) fewest = kinds;
            else most = kinds - 1;
        }
        return Math.Abs(WinShare(board, fewest) - wanted) <= Tolerance ? level with { Kinds = fewest } : null;
    }

    static double WinShare(BoardLayout board, int kinds) => ParallelEnumerable.Range(0, Games)
        .Average(seed => new SensiblePlayer(SimulatedGame.Deal(board, kinds, new Random(seed))).Play().Won ? 1 : 0);
}
