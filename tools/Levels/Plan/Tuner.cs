using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Finds the number of tile kinds with which a level has its intended difficulty. More kinds make it harder.</summary>
static class Tuner
{
    /// <summary>Enough kinds for a varied board, even when the game removes some after losses.</summary>
    const int MinKinds = 7;

    const int MaxKinds = 18, MaxKindsAtFirst = 14;

    /// <summary>Number of games for a rough estimate.</summary>
    const int FewGames = 30;

    /// <summary>Maximum amount by which the win rate of indifferent players may be below that of eager players.</summary>
    const double MaxIndifferentGap = 0.12;

    /// <summary>If the clever player wins all of these games, the level hardly depends on luck, and no further games are simulated.</summary>
    const int FewCleverGames = 3;

    /// <summary>Returns the planned level, or a variant of it, with a suitable number of kinds; null if there is none.</summary>
    public static PlannedLevel? Tune(IReadOnlyList<PlannedLevel> plan, int levelNumber) =>
        GetVariants(plan, levelNumber).Select(variant => TuneKinds(variant, levelNumber)).FirstOrDefault(tuned => tuned is not null);

    static IEnumerable<PlannedLevel> GetVariants(IReadOnlyList<PlannedLevel> plan, int levelNumber)
    {
        var design = plan[levelNumber - 1];
        var shape = new FigureShape(design.Figure);
        // Adjacent levels are changed in parallel, and must not get the same relief. So even and odd levels choose from different ones.
        var otherReliefs = Reliefs.GetIntroduced(levelNumber).Where(relief => Array.IndexOf(Reliefs.All, relief) % 2 == levelNumber % 2
            && relief.Suits(design.Figure, shape)
            && relief != plan[levelNumber - 2].Relief && relief != plan.ElementAtOrDefault(levelNumber)?.Relief);
        return
            from relief in otherReliefs.Prepend(design.Relief!).Distinct()
            from depth in relief.GetDepths(design.Figure).OrderBy(depth => Math.Abs(depth - design.Depth))
            let basis = design with { Relief = relief, Depth = depth }
            from variant in new[]
            {
                basis, ReduceHidden(basis), basis with { BuriedChains = 0 }, ReduceHidden(basis) with { BuriedChains = 2 * design.BuriedChains }
            }.Distinct()
            select variant;
    }

    static PlannedLevel ReduceHidden(PlannedLevel level) => level.BuriedHiddenTiles == 0 && !level.Has(TileEffectType.Unknown) ? level : level with
    {
        BuriedHiddenTiles = 0,
        Obstacles = [.. level.Obstacles.Select(each => each.Effect == TileEffectType.Unknown ? (each.Effect, Math.Min(2, each.Amount)) : each)],
    };

    static PlannedLevel? TuneKinds(PlannedLevel level, int levelNumber)
    {
        var layout = new BoardLayout(level.ToLevel());
        if (levelNumber > CurveRules.LastSmallLevel && layout.Tiles.Length < CurveRules.MinTiles) return null;
        var (minWinRate, maxWinRate) = DifficultyCurve.GetTargetWinRateRange(levelNumber);
        var eagerSimulation = new SimulatedLevel(levelNumber, layout, Player.Eager, SimulatedCurve.Games);
        var kinds = EstimateKinds(levelNumber, layout, (minWinRate + maxWinRate) / 2);
        while (kinds > MinKinds && GetEagerWinRate(kinds) < minWinRate) kinds--;
        while (kinds < GetMaxKinds(levelNumber, eagerSimulation) && GetEagerWinRate(kinds) > maxWinRate) kinds++;
        if (GetEagerWinRate(kinds) is var winRate && (winRate < minWinRate || winRate > maxWinRate)) return null;

        var hastySimulation = new SimulatedLevel(levelNumber, layout, Player.Hasty, SimulatedCurve.Games);
        var isAcceptable = GetWinRate(new(levelNumber, layout, Player.Indifferent, SimulatedCurve.Games), kinds) >= winRate - MaxIndifferentGap
            && GetWinRate(new(levelNumber, layout, Player.Wary, SimulatedCurve.Games), kinds) >= CurveRules.MinCasualWinRate
            && hastySimulation.GetResults(kinds).WinRate >= CurveRules.GetMinHastyWinRate(levelNumber)
            && hastySimulation.GetResults(kinds + StreakTable.GetChangeAfterLosses(levelNumber)).WinRate
                >= CurveRules.GetMinHastyWinRateAfterLosses(levelNumber)
            && (SimulateClever(FewCleverGames).LossCount == 0 || SimulateClever(SimulatedCurve.CleverGames).WinRate >= CurveRules.MinCleverWinRate);
        return isAcceptable ? level with { KindCount = kinds } : null;

        double GetEagerWinRate(int kinds) => GetWinRate(eagerSimulation, kinds);
        PlayedLevel SimulateClever(int games) => PlayedLevel.Simulate(levelNumber, layout, kinds, Player.Clever, games);
    }

    static int EstimateKinds(int levelNumber, BoardLayout layout, double targetWinRate)
    {
        var level = new SimulatedLevel(levelNumber, layout, Player.Eager, FewGames);
        var (kinds, maxKinds) = (MinKinds, GetMaxKinds(levelNumber, level));
        while (kinds < maxKinds)
        {
            var middle = (kinds + maxKinds) / 2;
            if (GetWinRate(level, middle) <= targetWinRate) maxKinds = middle;
            else kinds = middle + 1;
        }
        return kinds;
    }

    static int GetMaxKinds(int levelNumber, SimulatedLevel level) => Math.Min(levelNumber <= 30 ? MaxKindsAtFirst : MaxKinds, level.MaxKinds);

    /// <summary>Returns the simulated player's win rate. Considers that the game changes the number of tile kinds after wins or losses in a
    /// row.</summary>
    static double GetWinRate(SimulatedLevel level, int kinds) => 1 / level.Predict(StreakProbabilities.Average, kinds).Games;
}
