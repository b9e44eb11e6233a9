using Trillium.Levels;
using Trillium.Tools.Autoplay;

namespace Trillium.Tools.Levels;

/// <summary>
/// Writes the plan from a given level on: every figure in turn, never two of a family or a dressing side by side,
/// easy and hard levels in a steady rhythm, and for each level the number of kinds that makes it as hard as it should be.
/// </summary>
sealed class Planner(IReadOnlyList<Figure> figures)
{
    const int Tries = 100, FewestKinds = 6, MostKinds = 26;

    /// <summary>Ease of the ten levels of a round: above 0 easier than its surroundings, below 0 harder.</summary>
    static readonly double[] Rhythm = [0.8, 0.2, -0.3, 0.6, -0.8, 0.7, 0.1, -0.4, 0.4, -1.4];

    /// <summary>The levels that introduce an obstacle; it comes small and on an easy board for some levels.</summary>
    static readonly (int Level, TileEffectType Effect)[] Lessons =
        [(12, TileEffectType.Unknown), (23, TileEffectType.Crate), (34, TileEffectType.Ice), (46, TileEffectType.Link), (62, TileEffectType.Stack)];

    readonly Random random = new(1);
    readonly List<Figure> queue = [];
    readonly HashSet<(Figure, Dressing)> used = [];
    readonly List<PlannedLevel> plan = [];
    readonly Dictionary<(Figure, Dressing, int), int> sizes = [];

    public List<PlannedLevel> Continue(IEnumerable<PlannedLevel> first, int count)
    {
        plan.AddRange(first);
        var tuned = plan.Count;
        while (plan.Count < count) plan.Add(Next(plan.Count + 1));
        return [.. plan.Take(tuned), .. plan.Skip(tuned).Select((level, i) => (level, Number: tuned + i + 1)).AsParallel().AsOrdered().Select(each => Tuned(each.level, each.Number))];
    }

    /// <summary>The share of games a sensible player should win, between 0 and 1.</summary>
    public static double WinShare(int number)
    {
        var along = Math.Min(1, number / 600.0);
        return Math.Clamp(0.95 - 0.25 * along + Rhythm[(number - 1) % 10] * (0.1 + 0.2 * along), 0.2, 0.98);
    }

    static int Size(int number)
    {
        var along = Math.Min(1, number / 600.0);
        return (int)((60 + 60 * Math.Sqrt(along)) * (1 - 0.2 * Rhythm[(number - 1) % 10]));
    }

    PlannedLevel Next(int number)
    {
        if (queue.Count < figures.Count / 2) queue.AddRange(figures.Except(queue).OrderBy(_ => random.Next()));
        var obstacles = ChooseObstacles(number);
        var families = plan.TakeLast(1).Select(level => level.Figure.Family);
        var dressings = plan.TakeLast(4).Select(level => level.Dressing);
        var size = Size(number);
        var designs =
            from figure in queue.Take(30).Where(figure => !families.Contains(figure.Family)).Take(12)
            from dressing in Dressings.All.Except(dressings)
            where !used.Contains((figure, dressing!))
            from depth in Enumerable.Range(1, dressing!.Storeys.Length)
            let level = new PlannedLevel(figure, dressing, depth, 8, obstacles)
            where IsFit(level) && Tiles(level) > 0
            orderby Math.Abs(Tiles(level) - size) + 0.8 * queue.IndexOf(figure)
            select level;
        var chosen = designs.First();
        queue.Remove(chosen.Figure);
        used.Add((chosen.Figure, chosen.Dressing!));
        return chosen;
    }

    /// <summary>Tiles of the design without its obstacles; none when a storey would be all but empty or hide the whole ground.</summary>
    int Tiles(PlannedLevel level)
    {
        if (sizes.TryGetValue((level.Figure, level.Dressing!, level.Depth), out var size)) return size;
        var storeys = level.Dressing!.Build(level.Figure, level.Depth).Select(layer => layer.Length).Where(length => length >= 3).ToList();
        var isFlat = storeys.Count < level.Depth || storeys[0] == level.Figure.Ground.Length;
        return sizes[(level.Figure, level.Dressing, level.Depth)] = isFlat ? 0 : level.Figure.Ground.Length + storeys.Sum();
    }

    /// <summary>A row of piles finds room below the figure.</summary>
    static bool IsFit(PlannedLevel level)
    {
        var paper = new Paper(level.Figure);
        return level.Obstacles.All(each => each.Effect != TileEffectType.Stack) || paper is { Right: >= 12 } && paper.Top - paper.Bottom <= 14;
    }

    (TileEffectType, int)[] ChooseObstacles(int number)
    {
        var known = Lessons.TakeWhile(lesson => lesson.Level <= number).ToArray();
        if (known.Length == 0) return [];
        var (since, newest) = (number - known[^1].Level, known[^1].Effect);
        if (since is 0 or 1 or 3) return [(newest, Amount(newest, 0))];
        if (random.Next(100) < 30) return [];
        var one = known[random.Next(known.Length)].Effect;
        var other = known[random.Next(known.Length)].Effect;
        var along = number / 600.0 + random.NextDouble();
        return one == other || random.Next(100) < 70 ? [(one, Amount(one, along))] : [(one, Amount(one, along)), (other, Amount(other, along / 2))];
    }

    static int Amount(TileEffectType effect, double along) => effect switch
    {
        TileEffectType.Stack => 3 + (int)(2 * along),
        TileEffectType.Unknown => 2 + 2 * (int)(2 * along),
        _ => 2 + 2 * (int)(2 * along),
    };

    static PlannedLevel Tuned(PlannedLevel level, int number)
    {
        var board = new PaperBoard(level.ToLevel());
        var (low, high) = (FewestKinds, Math.Min(Math.Min(MostKinds, LevelRules.OwnedKinds(number)), board.Tiles.Length / 3));
        while (low < high)
        {
            var kinds = (low + high + 1) / 2;
            var won = Enumerable.Range(0, Tries).Count(seed => new SensiblePlayer(new PaperGame(board, kinds, new Random(seed))).Play().Won);
            if (won >= WinShare(number) * Tries) low = kinds;
            else high = kinds - 1;
        }
        return level with { Kinds = low };
    }
}
