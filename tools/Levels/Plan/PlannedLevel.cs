using System.Text.RegularExpressions;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>One line of the plan, such as "23  Butterfly  dome 3  14 kinds  hidden 6": the figure, what is built on it and how high, with
/// how many kinds it is dealt, and its obstacles. A figure made by hand stays as drawn.</summary>
sealed partial record PlannedLevel(Figure Figure, Dressing? Dressing, int Depth, int Kinds, params (TileEffectType Effect, int Amount)[] Obstacles)
{
    const string AsDrawn = "as drawn";

    static readonly string[] obstacleNames = ["none", "hidden", "crates", "ice", "chains", "piles"];

    public bool IsMadeByHand => Dressing is null;

    public static string NameOf(TileEffectType obstacle) => obstacleNames[(int)obstacle];

    public static PlannedLevel Parse(string line, IReadOnlyDictionary<string, Figure> figures)
    {
        var parts = Gap().Split(line.Trim());
        var (dressing, depth) = parts[2] == AsDrawn ? (null, 0) : Counted(parts[2]);
        return new(
            figures[parts[1]],
            dressing is null ? null : Dressings.All.Single(each => each.Name == dressing),
            depth,
            int.Parse(parts[3].Split(' ')[0]),
            [.. parts[4..].Select(Counted).Select(part => ((TileEffectType)Array.IndexOf(obstacleNames, part.Name), part.Count))]);
    }

    public string ToLine(int number)
    {
        var built = Dressing is null ? AsDrawn : $"{Dressing.Name} {Depth}";
        var obstacles = Obstacles.Select(each => $"  {NameOf(each.Effect)} {each.Amount}");
        return $"{number,4}  {Figure.Name,-14}  {built,-10}  {Kinds,2} kinds{string.Concat(obstacles)}";
    }

    public LevelData ToLevel()
    {
        var paper = new Paper(Figure);
        var sketch = new Sketch();
        foreach (var layer in Figure.Layers.Concat(Dressing?.Build(Figure, Depth) ?? [])) sketch.Add(layer);
        var obstacles = new Obstacles(sketch, paper);
        if (AmountOf(TileEffectType.Stack) is > 0 and var piled) obstacles.AddPiles(piled);
        sketch.LeaveWholeTriples(paper);
        foreach (var effect in (TileEffectType[])[TileEffectType.Unknown, TileEffectType.Crate, TileEffectType.Ice])
            obstacles.Cover(effect, AmountOf(effect));
        obstacles.Chain(AmountOf(TileEffectType.Link));
        return sketch.ToLevel(Kinds);
    }

    int AmountOf(TileEffectType effect) => Obstacles.Where(each => each.Effect == effect).Sum(each => each.Amount);

    static (string Name, int Count) Counted(string part)
    {
        var space = part.LastIndexOf(' ');
        return (part[..space], int.Parse(part[(space + 1)..]));
    }

    [GeneratedRegex("  +")]
    private static partial Regex Gap();
}
