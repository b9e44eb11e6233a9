using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Chooses what each level is made of: figures that were not seen for long, never two of a family or a dressing side by side, of
/// about the size that the curve asks for, and with the obstacles that are known by then.</summary>
sealed class Planner(IReadOnlyList<Figure> figures)
{
    /// <summary>The levels that introduce an obstacle. It comes alone and in small numbers until it is known.</summary>
    static readonly (int Level, TileEffectType Effect)[] lessons =
        [(12, TileEffectType.Unknown), (23, TileEffectType.Crate), (34, TileEffectType.Ice), (46, TileEffectType.Link), (62, TileEffectType.Stack)];

    /// <summary>Levels until a figure may come again, and how many tiles off the wished size one more use of a figure weighs.</summary>
    const int Pause = 80, WeightOfUse = 15;

    readonly Random random = new(1);
    readonly HashSet<(Figure, Dressing)> used = [];
    readonly List<PlannedLevel> plan = [];
    readonly Dictionary<(Figure, Dressing, int), int> sizes = [];
    readonly Outlines outlines = new();

    /// <summary>Continues the plan up to so many levels.</summary>
    public List<PlannedLevel> Continue(IReadOnlyCollection<PlannedLevel> first, int count)
    {
        plan.AddRange(first);
        while (plan.Count < count) plan.Add(Next(plan.Count + 1));
        return plan;
    }

    PlannedLevel Next(int number)
    {
        var obstacles = ChooseObstacles(number);
        var recent = plan.TakeLast(Pause).Select(level => level.Figure).ToHashSet();
        var dressed = Dressings.All.ToDictionary(dressing => dressing, dressing => plan.Count(level => level.Dressing == dressing));
        var designs =
            from figure in figures
            where figure.Family != plan[^1].Figure.Family && !recent.Contains(figure) && HasRoom(figure, obstacles)
            where !plan.TakeLast(PlanRules.Memory).Any(level => outlines.AreAlike(level.Figure, figure))
            let uses = plan.Count(level => level.Figure == figure)
            from dressing in Dressings.All.Except(plan.TakeLast(4).Select(level => level.Dressing)).OfType<Dressing>()
            where !used.Contains((figure, dressing))
            where !dressing.NeedsMirror || new Paper(figure).IsMirrored
            from depth in Enumerable.Range(1, dressing.Storeys.Length)
            let size = Size(figure, dressing, depth)
            where size > 0
            orderby Math.Abs(size - Curve.Tiles(number)) + WeightOfUse * uses + dressed[dressing] + random.Next(WeightOfUse)
            select new PlannedLevel(figure, dressing, depth, Kinds: 0, obstacles);
        var chosen = designs.Select(design => Tuner.Tune(design, number)).OfType<PlannedLevel>().First();
        used.Add((chosen.Figure, chosen.Dressing!));
        return chosen;
    }

    /// <summary>Tiles of the design; none when a storey would be all but empty or the first one hide nearly all the ground.</summary>
    int Size(Figure figure, Dressing dressing, int depth)
    {
        if (sizes.TryGetValue((figure, dressing, depth), out var size)) return size;
        var storeys = dressing.Build(figure, depth).Where(layer => layer.Length >= 3).ToList();
        var isPoor = storeys.Count < depth || figure.Ground.Except(storeys[0]).Count() < figure.Ground.Length / 6;
        return sizes[(figure, dressing, depth)] = isPoor ? 0 : figure.Ground.Length + storeys.Sum(layer => layer.Length);
    }

    /// <summary>Piles lie in a row of their own, for which wide and low figures leave room.</summary>
    static bool HasRoom(Figure figure, (TileEffectType Effect, int)[] obstacles)
    {
        if (obstacles.All(each => each.Effect != TileEffectType.Stack)) return true;
        var paper = new Paper(figure);
        return paper.Right - paper.Left >= 12 && paper.Top - paper.Bottom <= 14;
    }

    (TileEffectType, int)[] ChooseObstacles(int number)
    {
        var known = lessons.Where(lesson => lesson.Level <= number).ToArray();
        if (known.Length == 0) return [];
        if (number - known[^1].Level is 0 or 1 or 3) return [(known[^1].Effect, Amount(known[^1].Effect, 0))];
        if (random.Next(100) < 30) return [];
        var effects = random.GetItems(known, random.Next(100) < 70 ? 1 : 2).Select(lesson => lesson.Effect).Distinct();
        return [.. effects.Select(effect => (effect, Amount(effect, Curve.Along(number) + random.NextDouble())))];
    }

    static int Amount(TileEffectType effect, double many) => effect == TileEffectType.Stack ? 3 + (int)(2 * many) : 2 + 2 * (int)(2 * many);
}
