using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Rules for the sequence of levels, which keep it varied.</summary>
static class PlanRules
{
    /// <summary>Maximum amount of an obstacle in the level that introduces it.</summary>
    const int MaxAmountInLesson = 4;

    /// <summary>A figure must not resemble those of this many previous levels, because players would think that it is the same level.</summary>
    public const int MinSimilarGap = 5;

    /// <summary>Minimum number of levels before a figure is repeated.</summary>
    public const int MinRepeatGap = 60;

    /// <summary>After this level, some of each ten levels have two kinds of obstacles.</summary>
    public const int LastLevelWithoutObstaclePairs = 100;
    const int MinObstaclePairsInTen = 3;

    /// <summary>Maximum numbers of uncovered and of covered tiles with a hidden picture in a level. With more, the result depends on luck.</summary>
    public const int MaxUncoveredHiddenTiles = 4, MaxBuriedHiddenTiles = 2;

    /// <summary>In each hundred levels: minimum number with a relief (pattern of layers) that is new, as long as there are new ones, and maximum
    /// number with the same one.</summary>
    const int MinLevelsWithNewRelief = 5, MaxLevelsWithSameRelief = 20;

    public static IEnumerable<(int Number, string Violation)> FindViolations(IReadOnlyList<PlannedLevel> plan)
    {
        var outlines = new Outlines();
        for (var i = 1; i < plan.Count; i++)
        {
            if (!plan[i].IsMadeByHand && plan[i].Relief == plan[i - 1].Relief) yield return (i + 1, "has the same relief as the level before it");
            if (plan.Take(i).TakeLast(MinRepeatGap).Any(before => before.Figure == plan[i].Figure))
                yield return (i + 1, "repeats a figure too soon");
            for (var before = Math.Max(0, i - MinSimilarGap); before < i; before++)
                if (outlines.AreSimilar(plan[i].Figure, plan[before].Figure, plan[i].IsRotated != plan[before].IsRotated))
                    yield return (i + 1, $"has an outline similar to that of level {before + 1}");
            if (i > 1 && plan[i].Obstacles.Any(each => plan[i - 1].Has(each.Effect) && plan[i - 2].Has(each.Effect)))
                yield return (i + 1, "has an obstacle for the third time in a row");
            if (plan[i].GetAmount(TileEffectType.Unknown) > MaxUncoveredHiddenTiles || plan[i].BuriedHiddenTiles > MaxBuriedHiddenTiles)
                yield return (i + 1, "has too many hidden tiles");
        }
        foreach (var (index, tenLevels) in plan.Chunk(10).Index())
        {
            var before = plan.Take(10 * index).ToList();
            if (tenLevels.All(level => before.Exists(each => each.Figure == level.Figure)))
                yield return (10 * index + 1, "begins ten levels without a new figure");
            if (before.Count >= LastLevelWithoutObstaclePairs && tenLevels.Count(level => level.Obstacles.Length > 1) < MinObstaclePairsInTen)
                yield return (10 * index + 1, "begins ten levels of which too few have two kinds of obstacles");
        }
        foreach (var (index, hundred) in plan.Chunk(100).Index())
        {
            var before = plan.Take(100 * index).Select(level => level.Relief).ToHashSet();
            if (!Reliefs.All.All(before.Contains) && hundred.Count(level => !before.Contains(level.Relief)) < MinLevelsWithNewRelief)
                yield return (100 * index + 1, "begins a hundred levels with too few new reliefs");
            if (hundred.GroupBy(level => level.Relief).Max(reliefLevels => reliefLevels.Count()) > MaxLevelsWithSameRelief)
                yield return (100 * index + 1, "begins a hundred levels with too many of the same relief");
        }
        foreach (var (effect, number) in GetFirstLevels(plan))
            if (plan[number - 1].Obstacles is not [{ Amount: <= MaxAmountInLesson }])
                yield return (number, $"introduces {PlannedLevel.GetName(effect)} in too large a number, or together with another obstacle");
    }

    /// <summary>Returns the first level with each obstacle, in the order of the plan.</summary>
    public static IEnumerable<(TileEffectType Effect, int Number)> GetFirstLevels(IReadOnlyList<PlannedLevel> plan) =>
        plan.Index().SelectMany(level => level.Item.Obstacles.Select(each => (each.Effect, Number: level.Index + 1))).DistinctBy(each => each.Effect);
}
