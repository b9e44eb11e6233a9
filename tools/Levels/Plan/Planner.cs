using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Chooses what each level is made of. Each ten brings figures that were never seen, a level dealt with tiles that suit its figure,
/// one that is ruled by a single obstacle, and later three with two of them. Two of a family or a relief never stand side by side.</summary>
sealed class Planner(IReadOnlyList<Figure> figures)
{
    /// <summary>The levels that introduce an obstacle. It comes alone and in small numbers until it is known.</summary>
    static readonly (int Level, TileEffectType Effect)[] lessons =
        [(12, TileEffectType.Unknown), (23, TileEffectType.Crate), (34, TileEffectType.Ice), (46, TileEffectType.Link), (62, TileEffectType.Stack)];

    /// <summary>Places in each ten.</summary>
    static readonly int[] newFigures = [1, 4, 7], newFiguresLater = [1], themed = [3, 8], paired = [2, 7, 9];
    const int Ruled = 5;

    /// <summary>Up to this level every figure is new; then most are known ones, built anew, so that the new ones last to the end.</summary>
    const int AllNew = 60;

    const int WeightOfUse = 12, WeightOfSurprise = 60, WeightOfHabit = 12, WeightOfFlatness = 70, WeightOfWaste = 60;

    const int MostThrows = 20;

    /// <summary>Half tiles that fit one above the other.</summary>
    const int HighestOnSide = 16;

    readonly Random random = new(1);
    readonly HashSet<(Figure, Relief)> used = [];
    readonly List<PlannedLevel> plan = [];
    readonly Dictionary<(Figure, Relief), (int Depth, int Tiles, int Open)[]> sizes = [];
    readonly Dictionary<Figure, FigureShape> shapes = figures.ToDictionary(figure => figure, figure => new FigureShape(figure));
    readonly Outlines outlines = new();

    /// <summary>The first levels, and after them one after the other up to so many. Their kinds are still to be found.</summary>
    public List<PlannedLevel> Continue(IEnumerable<PlannedLevel> first, int count)
    {
        plan.AddRange(first);
        while (plan.Count < count)
        {
            // Where nothing suits the obstacles, others are thrown.
            var next = Enumerable.Range(0, MostThrows).Select(_ => Next(plan.Count + 1)).FirstOrDefault(level => level is not null)
                ?? throw new InvalidOperationException($"No figure suits level {plan.Count + 1}");
            plan.Add(next);
            used.Add((next.Figure, next.Relief!));
        }
        return plan;
    }

    PlannedLevel? Next(int number)
    {
        var place = Place(number);
        var obstacles = ChooseObstacles(number, place);
        var isThemed = themed.Contains(place);
        var recent = plan.TakeLast(PlanRules.Pause).Select(level => level.Figure).ToHashSet();
        var reliefs = Reliefs.KnownAt(number).ToList();
        var designs =
            from figure in figures
            where figure.Family != plan[^1].Figure.Family && !recent.Contains(figure)
            // Each ten begins with a figure that nobody has seen.
            where place > 1 || !plan.Exists(level => level.Figure == figure)
            where Suits(figure, obstacles) && (!isThemed || figure.Packs.Length > 0)
            let isTurned = IsTurned(figure, obstacles)
            where !plan.TakeLast(PlanRules.Memory).Any(level => outlines.AreAlike(level.Figure, figure, level.IsTurned != isTurned))
            let weight = Weight(figure, number)
            from relief in reliefs
            where !plan.TakeLast(3).Any(level => level.Relief == relief) && !used.Contains((figure, relief))
            where relief.Suits(figure, shapes[figure])
            let habit = Habit(relief)
            from size in Measure(figure, relief)
            where number <= CurveRules.FirstLarge || size.Tiles >= CurveRules.FewestTiles
            orderby 4 * Math.Abs(size.Tiles - Curve.Tiles(number)) + weight + habit + (size.Depth == 1 ? WeightOfFlatness : 0)
                + (size.Open >= CurveRules.Plate ? WeightOfFlatness : 0) + (figure.IsAbstract && !relief.CutsUp && !relief.Blurs ? WeightOfWaste : 0)
            select new PlannedLevel(figure, relief, size.Depth, Kinds: 0, obstacles)
            {
                IsThemed = isThemed, Buried = Curve.Buried(number), Bound = Curve.Bound(number), IsTurned = isTurned,
            };
        return designs.FirstOrDefault();
    }

    /// <summary>A pattern that has another look on its side lies there every second time, unless an obstacle asks who lies beside it.</summary>
    bool IsTurned(Figure figure, (TileEffectType Effect, int)[] obstacles) =>
        figure.CanLieOnSide && shapes[figure].Right - shapes[figure].Left <= HighestOnSide && !outlines.AreAlike(figure, figure, isTurned: true)
        && plan.Count(level => level.Figure == figure) % 2 == 1
        && obstacles.All(each => each.Effect is TileEffectType.Unknown or TileEffectType.Ice);

    /// <summary>What speaks against a figure here: another size than half the tiles wished for, many uses, and being new where a known one is
    /// expected, or the other way round.</summary>
    double Weight(Figure figure, int number)
    {
        var uses = plan.Count(level => level.Figure == figure);
        var isExpected = number <= AllNew || (number <= Curve.Summit ? newFigures : newFiguresLater).Contains(Place(number)) == (uses == 0);
        return Math.Abs(figure.Ground.Length - Curve.Tiles(number) / 2) + WeightOfUse * uses + (isExpected ? 0 : WeightOfSurprise);
    }

    /// <summary>What speaks against a relief: that it was used all the time. One that nobody has seen yet comes first.</summary>
    int Habit(Relief relief) => !plan.Exists(level => level.Relief == relief) ? -WeightOfSurprise
        : WeightOfHabit * plan.TakeLast(60).Count(level => level.Relief == relief);

    /// <summary>How high the relief can be built upon the figure, with so many tiles, of which so many lie free.</summary>
    (int Depth, int Tiles, int Open)[] Measure(Figure figure, Relief relief)
    {
        if (sizes.TryGetValue((figure, relief), out var known)) return known;
        return sizes[(figure, relief)] = [.. relief.DepthsOn(figure).Select(depth =>
        {
            Spot[][] layers = [.. figure.Layers, .. relief.Build(figure, depth)];
            var open = layers.Index().Sum(layer => layer.Item.Count(spot => !layers.Skip(layer.Index + 1).Any(upper => upper.Any(spot.Overlaps))));
            return (depth, layers.Sum(layer => layer.Length), open);
        })];
    }

    /// <summary>Obstacles look strewn on a figure without a mirror. Piles need room around it.</summary>
    bool Suits(Figure figure, (TileEffectType Effect, int)[] obstacles) =>
        obstacles.Length == 0 || shapes[figure].IsMirrored
            && (obstacles.All(each => each.Effect != TileEffectType.Stack) || Obstacles.HasRoomForPiles(shapes[figure]));

    /// <summary>Where in its ten a level stands, from 1 to 10.</summary>
    static int Place(int number) => (number - 1) % 10 + 1;

    (TileEffectType, int)[] ChooseObstacles(int number, int place)
    {
        var known = lessons.Where(lesson => lesson.Level <= number).Select(lesson => lesson.Effect).ToArray();
        if (known.Length == 0) return [];
        var sinceLesson = number - lessons[known.Length - 1].Level;
        if (sinceLesson is 0 or 1 or 3) return [(known[^1], known[^1] == TileEffectType.Stack ? 3 : 2)];
        var welcome = known.Where(effect => !plan.TakeLast(2).All(level => level.Has(effect))).ToArray();
        random.Shuffle(welcome);
        if (place == Ruled && sinceLesson > 5
            && welcome.FirstOrDefault(effect => effect != TileEffectType.Unknown) is not TileEffectType.None and var ruler)
            return [Rule(ruler)];
        if (number > PlanRules.Pairs && paired.Contains(place)) return [Some(welcome[0]), Some(welcome[1])];
        return random.Next(100) < 40 || welcome.Length == 0 ? [] : [Some(welcome[0])];
    }

    (TileEffectType, int) Some(TileEffectType effect) => (effect, effect switch
    {
        TileEffectType.Stack => random.Next(3, 6),
        TileEffectType.Unknown => 2 * random.Next(1, PlanRules.MostHidden / 2 + 1),
        _ => 2 * random.Next(1, 4),
    });

    /// <summary>So much of an obstacle that the whole level turns on it.</summary>
    static (TileEffectType, int) Rule(TileEffectType effect) => (effect, effect switch
    {
        TileEffectType.Ice => 24,
        TileEffectType.Crate => 14,
        TileEffectType.Link => 10,
        _ => 6,
    });
}
