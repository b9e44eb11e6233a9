using System.Text.RegularExpressions;
using Trillium.Levels;

namespace Trillium.Tools.Levels;

/// <summary>
/// One line of the plan, such as "23  Butterfly  dome 3  14 kinds  hidden 6": the figure, what is built on it
/// and how high, with how many kinds it is dealt, and its obstacles.
/// </summary>
sealed partial record PlannedLevel(Figure Figure, Dressing? Dressing, int Depth, int Kinds, params (TileEffectType Effect, int Amount)[] Obstacles)
{
    const string AsDrawn = "as drawn";

    static readonly string[] ObstacleNames = ["none", "hidden", "crates", "ice", "chains", "piles"];

    public static PlannedLevel Parse(string line, IReadOnlyDictionary<string, Figure> figures)
    {
        var parts = Gap().Split(line.Trim());
        var (dressing, depth) = parts[2] == AsDrawn ? (null, 0) : Counted(parts[2]);
        return new(
            figures[parts[1]],
            dressing is null ? null : Dressings.All.Single(each => each.Name == dressing),
            depth,
            int.Parse(parts[3].Split(' ')[0]),
            [.. parts[4..].Select(Counted).Select(part => ((TileEffectType)Array.IndexOf(ObstacleNames, part.Name), part.Count))]);
    }

    public string ToLine(int number)
    {
        var obstacles = Obstacles.Select(each => $"  {ObstacleNames[(int)each.Effect]} {each.Amount}");
        return $"{number,4}  {Figure.Name,-14}  {(Dressing is null ? AsDrawn : $"{Dressing.Name} {Depth}"),-10}  {Kinds,2} kinds{string.Concat(obstacles)}";
    }

    public Sketch Draw()
    {
        var paper = new Paper(Figure);
        var sketch = new Sketch();
        foreach (var layer in Figure.Layers) sketch.Add(layer);
        foreach (var layer in Dressing?.Build(Figure, Depth) ?? []) sketch.Add(layer);
        foreach (var (_, amount) in Obstacles.Where(each => each.Effect == TileEffectType.Stack)) Levels.Obstacles.AddPiles(sketch, paper, amount);
        sketch.LeaveWholeTriples(paper);
        foreach (var (effect, amount) in Obstacles.OrderBy(each => each.Effect)) Levels.Obstacles.Place(sketch, paper, effect, amount);
        return sketch;
    }

    public LevelData ToLevel() => Draw().ToLevel(Kinds);

    static (string Name, int Count) Counted(string part)
    {
        var space = part.LastIndexOf(' ');
        return (part[..space], int.Parse(part[(space + 1)..]));
    }

    [GeneratedRegex("  +")]
    private static partial Regex Gap();
}
