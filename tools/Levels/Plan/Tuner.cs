using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Finds the number of kinds with which a level has its intended difficulty. More kinds are harder.</summary>
static class Tuner
{
    /// <summary>Enough kinds for a varied board, even when the game removes some after losses.</summary>
    const int MinKinds = 7;

    const int MaxKinds = 18, MaxKindsAtFirst = 14;

    /// <summary>Number of games for a rough estimate.</summary>
    const int FewGames = 30;

    /// <summary>Maximum difference between the win rates of eager and indifferent players.</summary>
    const double MaxIndifferentLoss = 0.12;

    /// <summary>A clever player who wins all of these games hardly depends on luck.</summary>
    const int FewCleverGames = 3;

    /// <summary>Returns a planned level with a suitable number of kinds. If there is none, tries other reliefs on the same figure. Null if that
    /// fails, too.</summary>
    public static PlannedLevel? Tune(IReadOnlyList<PlannedLevel> plan, int number) =>
        GetVariants(plan, number).Select(variant => FindKinds(variant, number)).FirstOrDefault(tuned => tuned is not null);

    static IEnumerable<PlannedLevel> GetVariants(IReadOnlyList<PlannedLevel> plan, int number)
    {
        var design = plan[number - 1];
        var shape = new FigureShape(design.Figure);
        // Adjacent levels are changed in parallel, and must not get the same relief.
        var others = Reliefs.GetIntroduced(number).Where(relief => Array.IndexOf(Reliefs.All, relief) % 2 == number % 2
            && relief.Suits(design.Figure, shape)
            && relief != plan[number - 2].Relief && relief != plan.ElementAtOrDefault(number)?.Relief);
        return
            from relief in others.Prepend(design.Relief!).Distinct()
            from depth in relief.GetDepths(design.Figure).OrderBy(depth => Math.Abs(depth - design.Depth))
            let built = design with { Relief = relief, Depth = depth }
            from variant in new[]
            {
                built, ReduceHidden(built), built with { BuriedChains = 0 }, ReduceHidden(built) with { BuriedChains = 2 * design.BuriedChains }
            }.Distinct()
            select variant;
    }

    static PlannedLevel ReduceHidden(PlannedLevel level) => level.BuriedHiddenTiles == 0 && !level.Has(TileEffectType.Unknown) ? level : level with
    {
        BuriedHiddenTiles = 0,
        Obstacles = [.. level.Obstacles.Select(each => each.Effect == TileEffectType.Unknown ? (each.Effect, Math.Min(2, each.Amount)) : each)],
    };

    static PlannedLevel? FindKinds(PlannedLevel level, int number)
    {
        var layout = new BoardLayout(level.ToLevel());
        if (number > CurveRules.FirstLargeLevel && layout.Tiles.Length < CurveRules.MinTiles) return null;
        var (min, max) = DifficultyCurve.GetWinRates(number);
        var eager = new SimulatedLevel(number, layout, Player.Eager, SimulatedCurve.Games);
        var kinds = EstimateKinds(number, layout, (min + max) / 2);
        while (kinds > MinKinds && GetWinRateWith(kinds) < min) kinds--;
        while (kinds < GetMaxKinds(number, eager) && GetWinRateWith(kinds) > max) kinds++;
        if (GetWinRateWith(kinds) is var winRate && (winRate < min || winRate > max)) return null;

        var hasty = new SimulatedLevel(number, layout, Player.Hasty, SimulatedCurve.Games);
        var isRight = GetWinRate(new(number, layout, Player.Indifferent, SimulatedCurve.Games), kinds) >= winRate - MaxIndifferentLoss
            && GetWinRate(new(number, layout, Player.Wary, SimulatedCurve.Games), kinds) >= CurveRules.MinWinRate
            && hasty.GetResults(kinds).WinRate >= CurveRules.GetMinHastyWins(number)
            && hasty.GetResults(kinds + StreakTable.GetChangeAfterLosses(number)).WinRate >= CurveRules.GetMinHastyWinsAfterLosses(number)
            && (SimulateClever(FewCleverGames).Losses == 0 || SimulateClever(SimulatedCurve.CleverGames).WinRate >= CurveRules.MinCleverWins);
        return isRight ? level with { Kinds = kinds } : null;

        double GetWinRateWith(int kinds) => GetWinRate(eager, kinds);
        PlayedLevel SimulateClever(int games) => PlayedLevel.Simulate(number, layout, kinds, Player.Clever, games);
    }

    static int EstimateKinds(int number, BoardLayout layout, double target)
    {
        var level = new SimulatedLevel(number, layout, Player.Eager, FewGames);
        var (kinds, max) = (MinKinds, GetMaxKinds(number, level));
        while (kinds < max)
        {
            var middle = (kinds + max) / 2;
            if (GetWinRate(level, middle) <= target) max = middle;
            else kinds = middle + 1;
        }
        return kinds;
    }

    static int GetMaxKinds(int number, SimulatedLevel level) => Math.Min(number <= 30 ? MaxKindsAtFirst : MaxKinds, level.MaxKinds);

    /// <summary>Returns the win rate of an average player, including the adjustments after streaks.</summary>
    static double GetWinRate(SimulatedLevel level, int kinds) => 1 / level.Play(StreakProbabilities.Average, kinds).Games;
}
