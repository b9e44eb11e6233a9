using System.Text.RegularExpressions;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>One line of the plan, such as "23  Butterfly  raised 2  10 kinds  crates 4  buried 6  themed": the figure, what is built on it
/// and how high, with how many kinds it is dealt, and its obstacles. A figure made by hand stays as drawn.</summary>
sealed partial record PlannedLevel(Figure Figure, Relief? Relief, int Depth, int Kinds, params (TileEffectType Effect, int Amount)[] Obstacles)
{
    const string AsDrawn = "as drawn", BuriedSign = "buried", BoundSign = "bound", ThemedSign = "themed", TurnedSign = "turned";

    static readonly string[] obstacleNames = ["none", "hidden", "crates", "ice", "chains", "piles"];

    /// <summary>Hidden tiles that lie under others.</summary>
    public int Buried { get; init; }

    /// <summary>Chained pairs that lie under others. They keep a level open to its end, and everybody can see them coming.</summary>
    public int Bound { get; init; }

    /// <summary>The level is dealt with the packs that suit its figure.</summary>
    public bool IsThemed { get; init; }

    /// <summary>The finished board is turned by a quarter.</summary>
    public bool IsTurned { get; init; }

    public bool IsMadeByHand => Relief is null;

    public bool Has(TileEffectType obstacle) => AmountOf(obstacle) > 0;

    public static string NameOf(TileEffectType obstacle) => obstacleNames[(int)obstacle];

    public static PlannedLevel Parse(string line, IReadOnlyDictionary<string, Figure> figures)
    {
        var parts = Gap().Split(line.Trim());
        var (relief, depth) = parts[2] == AsDrawn ? (null, 0) : Counted(parts[2]);
        var extras = parts[4..].Where(part => part is not (ThemedSign or TurnedSign)).Select(Counted).ToLookup(part => part.Name);
        return new(
            figures[parts[1]],
            relief is null ? null : Reliefs.All.Single(each => each.Name == relief),
            depth,
            int.Parse(parts[3].Split(' ')[0]),
            [.. extras.SelectMany(part => part).Where(part => obstacleNames.Contains(part.Name))
                .Select(part => ((TileEffectType)Array.IndexOf(obstacleNames, part.Name), part.Count))])
        {
            Buried = extras[BuriedSign].Sum(part => part.Count),
            Bound = extras[BoundSign].Sum(part => part.Count),
            IsThemed = parts.Contains(ThemedSign),
            IsTurned = parts.Contains(TurnedSign),
        };
    }

    public string ToLine(int number)
    {
        var built = Relief is null ? AsDrawn : $"{Relief.Name} {Depth}";
        var extras = Obstacles.Select(each => $"  {NameOf(each.Effect)} {each.Amount}").ToList();
        if (Buried > 0) extras.Add($"  {BuriedSign} {Buried}");
        if (Bound > 0) extras.Add($"  {BoundSign} {Bound}");
        if (IsThemed) extras.Add($"  {ThemedSign}");
        if (IsTurned) extras.Add($"  {TurnedSign}");
        return $"{number,4}  {Figure.Name,-15}  {built,-10}  {Kinds,2} kinds{string.Concat(extras)}";
    }

    public LevelData ToLevel()
    {
        var shape = new FigureShape(Figure);
        var draft = new LevelDraft();
        foreach (var layer in Figure.Layers.Concat(Relief?.Build(Figure, Depth) ?? [])) draft.Add(layer);
        var obstacles = new Obstacles(draft, shape);
        if (Has(TileEffectType.Stack)) obstacles.AddPiles(AmountOf(TileEffectType.Stack));
        draft.LeaveWholeTriples(shape);
        obstacles.Hide(AmountOf(TileEffectType.Unknown));
        obstacles.Cover(TileEffectType.Crate, AmountOf(TileEffectType.Crate));
        obstacles.Cover(TileEffectType.Ice, AmountOf(TileEffectType.Ice));
        obstacles.Chain(AmountOf(TileEffectType.Link));
        obstacles.ChainBelow(Bound);
        obstacles.Bury(Buried);
        if (IsTurned) draft.Turn();
        return draft.ToLevel(Kinds, IsThemed ? Figure.Packs : []);
    }

    public int AmountOf(TileEffectType effect) => Obstacles.Where(each => each.Effect == effect).Sum(each => each.Amount);

    static (string Name, int Count) Counted(string part)
    {
        var space = part.LastIndexOf(' ');
        return (part[..space], int.Parse(part[(space + 1)..]));
    }

    [GeneratedRegex("  +")]
    private static partial Regex Gap();
}
