using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>What the levels must meet as a row: no two alike in sequence, and every obstacle introduced gently.</summary>
static class PlanRules
{
    const int GentleAmount = 4;

    /// <summary>For so many levels a player remembers a figure, and takes one of the same outline for it.</summary>
    public const int Memory = 5;

    public static IEnumerable<(int Number, string Violation)> Violations(IReadOnlyList<PlannedLevel> plan)
    {
        for (var i = 1; i < plan.Count; i++)
            if (plan[i].Figure == plan[i - 1].Figure || !plan[i].IsMadeByHand && plan[i].Relief == plan[i - 1].Relief)
                yield return (i + 1, "looks like the one before it");
        var outlines = new Outlines();
        for (var i = 0; i < plan.Count; i++)
            for (var before = Math.Max(0, i - Memory); before < i; before++)
                if (outlines.AreAlike(plan[i].Figure, plan[before].Figure))
                    yield return (i + 1, $"has nearly the outline of level {before + 1}");
        for (var ten = 10; ten < Curve.Summit; ten += 10)
            if (plan.Skip(ten).Take(10).All(level => plan.Take(ten).Any(before => before.Figure == level.Figure)))
                yield return (ten + 1, "begins a ten without a new figure");
        foreach (var (effect, number) in FirstLevels(plan))
            if (plan[number - 1].Obstacles is not [{ Amount: <= GentleAmount }])
                yield return (number, $"introduces {PlannedLevel.NameOf(effect)} among too much else");
    }

    /// <summary>The level in which each obstacle is met first, in the order of the plan.</summary>
    public static IEnumerable<(TileEffectType Effect, int Number)> FirstLevels(IReadOnlyList<PlannedLevel> plan) =>
        plan.Index().SelectMany(level => level.Item.Obstacles.Select(each => (each.Effect, Number: level.Index + 1))).DistinctBy(each => each.Effect);
}
