using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Chooses what each level is made of. Each ten brings figures that were never seen, a level dealt with tiles that suit its figure,
/// and one that is ruled by a single obstacle. Two of a family or a relief never stand side by side.</summary>
sealed class Planner(IReadOnlyList<Figure> figures)
{
    /// <summary>The levels that introduce an obstacle. It comes alone and in small numbers until it is known.</summary>
    static readonly (int Level, TileEffectType Effect)[] lessons =
        [(12, TileEffectType.Unknown), (23, TileEffectType.Crate), (34, TileEffectType.Ice), (46, TileEffectType.Link), (62, TileEffectType.Stack)];

    /// <summary>Places in each ten.</summary>
    static readonly int[] newFigures = [1, 4, 7], themed = [3, 8];
    const int Ruled = 5, Test = 10;

    /// <summary>Up to this level every figure is new; then most are known ones, built anew, so that the new ones last to the end.</summary>
    const int AllNew = 60;

    /// <summary>Levels until a figure may come again.</summary>
    const int Pause = 45;

    const int WeightOfUse = 12, WeightOfSurprise = 60;

    /// <summary>By so much the last level of a ten is harder than all others of it.</summary>
    const double TestIsHarder = 0.03;

    readonly Random random = new(1);
    readonly HashSet<(Figure, Relief)> used = [];
    readonly List<PlannedLevel> plan = [];
    readonly List<double> winShares = [];
    readonly Dictionary<(Figure, Relief, int), int> sizes = [];
    readonly Outlines outlines = new();

    /// <summary>Continues the plan up to so many levels.</summary>
    public List<PlannedLevel> Continue(IReadOnlyCollection<PlannedLevel> first, int count)
    {
        plan.AddRange(first);
        winShares.AddRange(first.Select(_ => 1.0));
        while (plan.Count < count)
        {
            var (level, winShare) = Next(plan.Count + 1);
            plan.Add(level);
            winShares.Add(winShare);
            if (level.Relief is not null) used.Add((level.Figure, level.Relief));
        }
        return plan;
    }

    (PlannedLevel, double) Next(int number)
    {
        var place = Place(number);
        var obstacles = ChooseObstacles(number, place);
        var isThemed = themed.Contains(place);
        var recent = plan.TakeLast(Pause).Select(level => level.Figure).ToHashSet();
        var atMost = place == Test ? winShares.TakeLast(9).Min() - TestIsHarder : 1;
        var designs =
            from figure in figures
            where figure.Family != plan[^1].Figure.Family && !recent.Contains(figure)
            where Suits(figure, obstacles) && (!isThemed || figure.Packs.Length > 0)
            where !plan.TakeLast(PlanRules.Memory).Any(level => outlines.AreAlike(level.Figure, figure))
            let weight = Weight(figure, number)
            from relief in Reliefs.All
            where !plan.TakeLast(3).Any(level => level.Relief == relief) && !used.Contains((figure, relief))
            where !relief.CutsUp || figure.IsAbstract
            where !relief.NeedsMirror || new FigureShape(figure).IsMirrored
            from depth in Enumerable.Range(1, relief.Layers.Length)
            let size = Size(figure, relief, depth)
            where size > 0
            orderby 2 * Math.Abs(size - Curve.Tiles(number)) + weight
            select new PlannedLevel(figure, relief, depth, Kinds: 0, obstacles) { IsThemed = isThemed, Buried = Curve.Buried(number) };
        return designs.Select(design => Tuner.Tune(design, number, atMost)).First(tuned => tuned is not null)!.Value;
    }

    /// <summary>What speaks against a figure here: another size than half the tiles wished for, many uses, and being new where a known one is
    /// expected, or the other way round.</summary>
    double Weight(Figure figure, int number)
    {
        var uses = plan.Count(level => level.Figure == figure);
        var isExpected = number <= AllNew || newFigures.Contains(Place(number)) == (uses == 0);
        return Math.Abs(figure.Ground.Length - Curve.Tiles(number) / 2) + WeightOfUse * uses + (isExpected ? 0 : WeightOfSurprise);
    }

    /// <summary>Tiles of the design; none when a layer would be all but empty.</summary>
    int Size(Figure figure, Relief relief, int depth)
    {
        if (sizes.TryGetValue((figure, relief, depth), out var size)) return size;
        var layers = relief.Build(figure, depth).Where(layer => layer.Length >= 3).ToList();
        return sizes[(figure, relief, depth)] = layers.Count < depth ? 0 : figure.Ground.Length + layers.Sum(layer => layer.Length);
    }

    /// <summary>Obstacles look strewn on a figure without a mirror. Piles lie in a row of their own, for which wide and low ones leave
    /// room.</summary>
    static bool Suits(Figure figure, (TileEffectType Effect, int)[] obstacles)
    {
        if (obstacles.Length == 0) return true;
        var shape = new FigureShape(figure);
        if (obstacles.Any(each => each.Effect == TileEffectType.Stack)) return shape.Right - shape.Left >= 12 && shape.Top - shape.Bottom <= 14;
        return shape.IsMirrored;
    }

    /// <summary>Where in its ten a level stands, from 1 to 10.</summary>
    static int Place(int number) => (number - 1) % 10 + 1;

    (TileEffectType, int)[] ChooseObstacles(int number, int place)
    {
        var known = lessons.Where(lesson => lesson.Level <= number).Select(lesson => lesson.Effect).ToArray();
        if (known.Length == 0) return [];
        var sinceLesson = number - lessons[known.Length - 1].Level;
        if (sinceLesson is 0 or 1 or 3) return [(known[^1], known[^1] == TileEffectType.Stack ? 3 : 2)];
        if (place == Ruled && sinceLesson > 5) return [Rule(known[number / 10 % known.Length])];
        if (random.Next(100) < 40) return [];
        var effect = known[random.Next(known.Length)];
        return [(effect, effect == TileEffectType.Stack ? random.Next(3, 6) : 2 * random.Next(1, 4))];
    }

    /// <summary>So much of an obstacle that the whole level turns on it.</summary>
    static (TileEffectType, int) Rule(TileEffectType effect) => (effect, effect switch
    {
        TileEffectType.Ice => 24,
        TileEffectType.Crate => 14,
        TileEffectType.Link => 10,
        TileEffectType.Unknown => 12,
        _ => 8,
    });
}
