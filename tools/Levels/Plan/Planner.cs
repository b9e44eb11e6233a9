using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Chooses the figure, relief (pattern of layers) and obstacles of each level.</summary>
sealed class Planner(IReadOnlyList<Figure> figures)
{
    /// <summary>Levels that introduce an obstacle.</summary>
    static readonly (int Level, TileEffectType Effect)[] lessons =
        [(12, TileEffectType.Unknown), (23, TileEffectType.Crate), (34, TileEffectType.Ice), (46, TileEffectType.Link), (62, TileEffectType.Stack)];

    /// <summary>Positions within each ten levels, counted from 1. Later levels have fewer new figures. Themed levels have tiles that match the
    /// figure.</summary>
    static readonly int[] newFigurePositions = [1, 4, 7], lateNewFigurePositions = [1], themedPositions = [3, 8], obstaclePairPositions = [2, 7, 9];
    /// <summary>In each ten levels, the one at this position usually has a large amount of a single obstacle.</summary>
    const int DominatedPosition = 5;

    /// <summary>Up to this level, every figure is new. Later, most are repeated, so that some new ones are left until the end.</summary>
    const int LastAllNewLevel = 60;

    /// <summary>Penalties and bonuses by which possible designs of a level are compared. The design with the lowest sum is chosen.</summary>
    const int FigureUsePenalty = 12, NoveltyWeight = 60, ReliefUsePenalty = 12, FlatnessPenalty = 70, WastedAbstractPenalty = 60;

    const int MaxAttempts = 20;

    /// <summary>Maximum width of figures that are rotated, in half tiles.</summary>
    const int MaxRotatedWidth = 16;

    readonly Random random = new(1);
    readonly HashSet<(Figure, Relief)> usedDesigns = [];
    readonly List<PlannedLevel> plan = [];
    /// <summary>For each figure and relief: the possible numbers of relief layers, with the numbers of all tiles and of open (uncovered)
    /// ones.</summary>
    readonly Dictionary<(Figure, Relief), (int Depth, int Tiles, int Open)[]> sizes = [];
    readonly Dictionary<Figure, FigureShape> shapes = figures.ToDictionary(figure => figure, figure => new FigureShape(figure));
    readonly Outlines outlines = new();

    /// <summary>Returns the given levels, followed by new ones up to this number. The new ones have no number of tile kinds yet.</summary>
    public List<PlannedLevel> Continue(IEnumerable<PlannedLevel> existingLevels, int levelCount)
    {
        plan.AddRange(existingLevels);
        while (plan.Count < levelCount)
        {
            // The obstacles are random. If no figure suits them, try other obstacles.
            var newLevel = Enumerable.Range(0, MaxAttempts).Select(_ => DesignLevel(plan.Count + 1)).FirstOrDefault(level => level is not null)
                ?? throw new InvalidOperationException($"No figure suits level {plan.Count + 1}");
            plan.Add(newLevel);
            usedDesigns.Add((newLevel.Figure, newLevel.Relief!));
        }
        return plan;
    }

    /// <summary>Returns null if no figure suits the obstacles, which are chosen at random.</summary>
    PlannedLevel? DesignLevel(int levelNumber)
    {
        var position = GetPosition(levelNumber);
        var obstacles = ChooseObstacles(levelNumber, position);
        var isThemed = themedPositions.Contains(position);
        var recentFigures = plan.TakeLast(PlanRules.MinRepeatGap).Select(level => level.Figure).ToHashSet();
        var reliefs = Reliefs.GetIntroduced(levelNumber).ToList();
        var designs =
            from figure in figures
            where figure.Family != plan[^1].Figure.Family && !recentFigures.Contains(figure)
            // The first of each ten levels has a new figure.
            where position > 1 || !plan.Exists(level => level.Figure == figure)
            where Suits(figure, obstacles) && (!isThemed || figure.Packs.Length > 0)
            let isRotated = ShouldRotate(figure, obstacles)
            where !plan.TakeLast(PlanRules.MinSimilarGap).Any(level => outlines.AreSimilar(level.Figure, figure, level.IsRotated != isRotated))
            let figurePenalty = GetFigurePenalty(figure, levelNumber)
            from relief in reliefs
            where !plan.TakeLast(3).Any(level => level.Relief == relief) && !usedDesigns.Contains((figure, relief))
            where relief.Suits(figure, shapes[figure])
            let reliefPenalty = GetReliefPenalty(relief)
            from size in GetSizes(figure, relief)
            where levelNumber <= CurveRules.LastSmallLevel || size.Tiles >= CurveRules.MinTiles
            orderby 4 * Math.Abs(size.Tiles - DifficultyCurve.GetTargetTileCount(levelNumber)) + figurePenalty + reliefPenalty
                + (size.Depth == 1 ? FlatnessPenalty : 0)
                + (size.Open >= CurveRules.PlainBoardUncoveredTiles ? FlatnessPenalty : 0)
                + (figure.IsAbstract && !relief.HidesFigure && !relief.HidesOutline ? WastedAbstractPenalty : 0)
            select new PlannedLevel(figure, relief, size.Depth, KindCount: 0, obstacles)
            {
                BuriedHiddenTiles = DifficultyCurve.GetBuriedHiddenTiles(levelNumber), BuriedChains = DifficultyCurve.GetBuriedChains(levelNumber),
                IsThemed = isThemed, IsRotated = isRotated,
            };
        return designs.FirstOrDefault();
    }

    /// <summary>Whether to rotate the figure, so that a repeated pattern looks different.</summary>
    bool ShouldRotate(Figure figure, (TileEffectType Effect, int)[] obstacles) =>
        figure.CanBeRotated && shapes[figure].Right - shapes[figure].Left <= MaxRotatedWidth && !outlines.AreSimilar(figure, figure, isRotated: true)
        && plan.Count(level => level.Figure == figure) % 2 == 1
        && obstacles.All(each => each.Effect is TileEffectType.Unknown or TileEffectType.Ice);

    /// <summary>Returns the penalty for a figure: for an unsuitable size, for earlier uses, and for being new where a known one is expected, or the
    /// reverse.</summary>
    double GetFigurePenalty(Figure figure, int levelNumber)
    {
        var uses = plan.Count(level => level.Figure == figure);
        var isExpected = levelNumber <= LastAllNewLevel
            || (levelNumber <= DifficultyCurve.LastIncrease ? newFigurePositions : lateNewFigurePositions).Contains(GetPosition(levelNumber))
                == (uses == 0);
        return Math.Abs(figure.Ground.Length - DifficultyCurve.GetTargetTileCount(levelNumber) / 2)
            + FigureUsePenalty * uses + (isExpected ? 0 : NoveltyWeight);
    }

    /// <summary>Returns the penalty for a relief that was used often recently. New reliefs are preferred.</summary>
    int GetReliefPenalty(Relief relief) => !plan.Exists(level => level.Relief == relief) ? -NoveltyWeight
        : ReliefUsePenalty * plan.TakeLast(60).Count(level => level.Relief == relief);

    /// <summary>Returns the possible numbers of relief layers, with the level's numbers of all tiles and of uncovered tiles.</summary>
    (int Depth, int Tiles, int Open)[] GetSizes(Figure figure, Relief relief)
    {
        if (sizes.TryGetValue((figure, relief), out var known)) return known;
        return sizes[(figure, relief)] = [.. relief.GetDepths(figure).Select(depth =>
        {
            Spot[][] layers = [.. figure.Layers, .. relief.Build(figure, depth)];
            var open = layers.Index().Sum(layer => layer.Item.Count(spot => !layers.Skip(layer.Index + 1).Any(upper => upper.Any(spot.Overlaps))));
            return (depth, layers.Sum(layer => layer.Length), open);
        })];
    }

    /// <summary>Obstacles require a symmetric figure, and stacks need room around it.</summary>
    bool Suits(Figure figure, (TileEffectType Effect, int)[] obstacles) =>
        obstacles.Length == 0 || shapes[figure].IsSymmetric
            && (obstacles.All(each => each.Effect != TileEffectType.Stack) || Obstacles.HasRoomForStacks(shapes[figure]));

    /// <summary>Returns the position of a level within its ten, from 1 to 10.</summary>
    static int GetPosition(int levelNumber) => (levelNumber - 1) % 10 + 1;

    (TileEffectType, int)[] ChooseObstacles(int levelNumber, int position)
    {
        var introduced = lessons.Where(lesson => lesson.Level <= levelNumber).Select(lesson => lesson.Effect).ToArray();
        if (introduced.Length == 0) return [];
        var levelsSinceLesson = levelNumber - lessons[introduced.Length - 1].Level;
        if (levelsSinceLesson is 0 or 1 or 3) return [(introduced[^1], introduced[^1] == TileEffectType.Stack ? 3 : 2)];
        var allowed = introduced.Where(effect => !plan.TakeLast(2).All(level => level.Has(effect))).ToArray();
        random.Shuffle(allowed);
        if (position == DominatedPosition && levelsSinceLesson > 5
            && allowed.FirstOrDefault(effect => effect != TileEffectType.Unknown) is not TileEffectType.None and var dominant)
            return [GetDominantAmount(dominant)];
        if (levelNumber > PlanRules.LastLevelWithoutObstaclePairs && obstaclePairPositions.Contains(position))
            return [ChooseAmount(allowed[0]), ChooseAmount(allowed[1])];
        return random.Next(100) < 40 || allowed.Length == 0 ? [] : [ChooseAmount(allowed[0])];
    }

    (TileEffectType, int) ChooseAmount(TileEffectType effect) => (effect, effect switch
    {
        TileEffectType.Stack => random.Next(3, 6),
        TileEffectType.Unknown => 2 * random.Next(1, PlanRules.MaxUncoveredHiddenTiles / 2 + 1),
        _ => 2 * random.Next(1, 4),
    });

    /// <summary>Returns the amount of an obstacle that dominates a level.</summary>
    static (TileEffectType, int) GetDominantAmount(TileEffectType effect) => (effect, effect switch
    {
        TileEffectType.Ice => 24,
        TileEffectType.Crate => 14,
        TileEffectType.Link => 10,
        _ => 6,
    });
}
