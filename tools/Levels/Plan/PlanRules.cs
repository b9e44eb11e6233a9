using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>What the levels must meet as a row: no two alike in sequence, always something new, and every obstacle introduced gently.</summary>
static class PlanRules
{
    const int GentleAmount = 4;

    /// <summary>For so many levels a player remembers a figure, and takes one of the same outline for it.</summary>
    public const int Memory = 5;

    /// <summary>Levels until a figure may come again.</summary>
    public const int Pause = 60;

    /// <summary>After this level some of each ten have two obstacles together.</summary>
    public const int Pairs = 100;
    const int PairsInTen = 3;

    /// <summary>Hidden tiles that a level may have in sight, and under others. With more of them luck decides, and caution is punished.</summary>
    public const int MostHidden = 4, MostBuried = 2;

    /// <summary>So many of a hundred levels at least are built in a way that is new, and so many at most in one way.</summary>
    const int OfNewRelief = 5, OfOneRelief = 20;

    public static IEnumerable<(int Number, string Violation)> Violations(IReadOnlyList<PlannedLevel> plan)
    {
        var outlines = new Outlines();
        for (var i = 1; i < plan.Count; i++)
        {
            if (!plan[i].IsMadeByHand && plan[i].Relief == plan[i - 1].Relief) yield return (i + 1, "is built like the one before it");
            if (plan.Take(i).TakeLast(Pause).Any(before => before.Figure == plan[i].Figure)) yield return (i + 1, "shows its figure again too soon");
            for (var before = Math.Max(0, i - Memory); before < i; before++)
                if (outlines.AreAlike(plan[i].Figure, plan[before].Figure, plan[i].IsTurned != plan[before].IsTurned))
                    yield return (i + 1, $"has nearly the outline of level {before + 1}");
            if (i > 1 && plan[i].Obstacles.Any(each => plan[i - 1].Has(each.Effect) && plan[i - 2].Has(each.Effect)))
                yield return (i + 1, "brings an obstacle for the third time in a row");
            if (plan[i].AmountOf(TileEffectType.Unknown) > MostHidden || plan[i].Buried > MostBuried) yield return (i + 1, "hides too much");
        }
        foreach (var (index, ten) in plan.Chunk(10).Index())
        {
            var before = plan.Take(10 * index).ToList();
            if (ten.All(level => before.Exists(each => each.Figure == level.Figure)))
                yield return (10 * index + 1, "begins a ten without a new figure");
            if (before.Count >= Pairs && ten.Count(level => level.Obstacles.Length > 1) < PairsInTen)
                yield return (10 * index + 1, "begins a ten in which obstacles hardly ever come together");
        }
        foreach (var (index, hundred) in plan.Chunk(100).Index())
        {
            var before = plan.Take(100 * index).Select(level => level.Relief).ToHashSet();
            if (hundred.Count(level => !before.Contains(level.Relief)) < OfNewRelief)
                yield return (100 * index + 1, "begins a hundred that hardly uses a new way of building");
            if (hundred.GroupBy(level => level.Relief).Max(relief => relief.Count()) > OfOneRelief)
                yield return (100 * index + 1, "begins a hundred in which one way of building prevails");
        }
        foreach (var (effect, number) in FirstLevels(plan))
            if (plan[number - 1].Obstacles is not [{ Amount: <= GentleAmount }])
                yield return (number, $"introduces {PlannedLevel.NameOf(effect)} among too much else");
    }

    /// <summary>The level in which each obstacle is met first, in the order of the plan.</summary>
    public static IEnumerable<(TileEffectType Effect, int Number)> FirstLevels(IReadOnlyList<PlannedLevel> plan) =>
        plan.Index().SelectMany(level => level.Item.Obstacles.Select(each => (each.Effect, Number: level.Index + 1))).DistinctBy(each => each.Effect);
}
