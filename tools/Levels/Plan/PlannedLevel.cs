using System.Text.RegularExpressions;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>One line of the plan. Levels made by hand have no relief (pattern of layers). For others, Depth is the number of the relief's layers that
/// are used.</summary>
sealed partial record PlannedLevel(Figure Figure, Relief? Relief, int Depth, int KindCount, params (TileEffectType Effect, int Amount)[] Obstacles)
{
    /// <summary>Words that describe a level in the plan.</summary>
    const string AsDrawn = "as drawn", BuriedSign = "buried", BuriedChainsSign = "bound", ThemedSign = "themed", TurnedSign = "turned";

    /// <summary>Names of the obstacles in the plan, in the order of the enum TileEffectType.</summary>
    static readonly string[] obstacleNames = ["none", "hidden", "crates", "ice", "chains", "piles"];

    /// <summary>Number of covered tiles with a hidden picture.</summary>
    public int BuriedHiddenTiles { get; init; }

    /// <summary>Number of chained pairs with a covered tile.</summary>
    public int BuriedChains { get; init; }

    /// <summary>Whether the level uses the tile packs that match its figure.</summary>
    public bool IsThemed { get; init; }

    /// <summary>Whether the board is rotated by 90 degrees.</summary>
    public bool IsRotated { get; init; }

    public bool IsMadeByHand => Relief is null;

    public bool Has(TileEffectType obstacle) => GetAmount(obstacle) > 0;

    public static string GetName(TileEffectType obstacle) => obstacleNames[(int)obstacle];

    /// <exception cref="FormatException">A part of the line is missing or unknown.</exception>
    public static PlannedLevel Parse(string line, IReadOnlyDictionary<string, Figure> figures)
    {
        if (ColumnGap().Split(line.Trim()) is not [_, var figureName, var reliefText, var kindsText, .. var extraTexts])
            throw new FormatException("a level needs a number, a figure, a relief and its kinds, with at least two spaces between them");
        var (reliefName, depth) = reliefText == AsDrawn ? (null, 0) : ParseNameAndCount(reliefText);
        var extras = extraTexts.Where(text => text is not (ThemedSign or TurnedSign)).Select(ParseNameAndCount).ToLookup(part => part.Name);
        string[] extraNames = [.. obstacleNames[1..], BuriedSign, BuriedChainsSign];
        if (extras.FirstOrDefault(part => !extraNames.Contains(part.Key)) is { Key: var unknown })
            throw new FormatException($"there is no obstacle \"{unknown}\", only {string.Join(", ", extraNames)}, {ThemedSign} and {TurnedSign}");
        return new(
            figures.GetValueOrDefault(figureName) ?? throw new FormatException($"there is no figure \"{figureName}\""),
            reliefName is null ? null : Array.Find(Reliefs.All, each => each.Name == reliefName)
                ?? throw new FormatException($"there is no relief \"{reliefName}\", only {string.Join(", ", Reliefs.All.Select(each => each.Name))}"),
            depth,
            kindsText.Split(' ') is [var number, "kinds"] && int.TryParse(number, out var kindCount) ? kindCount
                : throw new FormatException($"\"{kindsText}\" must be a number of kinds, such as \"8 kinds\", with two spaces after it"),
            [.. extras.SelectMany(part => part).Where(part => obstacleNames.Contains(part.Name))
                .Select(part => ((TileEffectType)Array.IndexOf(obstacleNames, part.Name), part.Count))])
        {
            BuriedHiddenTiles = extras[BuriedSign].Sum(part => part.Count),
            BuriedChains = extras[BuriedChainsSign].Sum(part => part.Count),
            IsThemed = extraTexts.Contains(ThemedSign),
            IsRotated = extraTexts.Contains(TurnedSign),
        };
    }

    public string ToLine(int levelNumber)
    {
        var reliefText = Relief is null ? AsDrawn : $"{Relief.Name} {Depth}";
        var extras = Obstacles.Select(each => $"  {GetName(each.Effect)} {each.Amount}").ToList();
        if (BuriedHiddenTiles > 0) extras.Add($"  {BuriedSign} {BuriedHiddenTiles}");
        if (BuriedChains > 0) extras.Add($"  {BuriedChainsSign} {BuriedChains}");
        if (IsThemed) extras.Add($"  {ThemedSign}");
        if (IsRotated) extras.Add($"  {TurnedSign}");
        return $"{levelNumber,4}  {Figure.Name,-15}  {reliefText,-10}  {KindCount,2} kinds{string.Concat(extras)}";
    }

    public LevelData ToLevel()
    {
        var shape = new FigureShape(Figure);
        var draft = new LevelDraft();
        foreach (var layer in Figure.Layers.Concat(Relief?.Build(Figure, Depth) ?? [])) draft.Add(layer);
        var obstacles = new Obstacles(draft, shape);
        if (Has(TileEffectType.Stack)) obstacles.AddTwoStacks(GetAmount(TileEffectType.Stack));
        draft.RemoveSurplus(shape);
        obstacles.HidePictures(GetAmount(TileEffectType.Unknown));
        obstacles.Add(TileEffectType.Crate, GetAmount(TileEffectType.Crate));
        obstacles.Add(TileEffectType.Ice, GetAmount(TileEffectType.Ice));
        obstacles.Chain(GetAmount(TileEffectType.Link));
        obstacles.ChainBuried(BuriedChains);
        obstacles.HideBuriedPictures(BuriedHiddenTiles);
        if (IsRotated) draft.Rotate();
        return draft.ToLevel(KindCount, IsThemed ? Figure.Packs : []);
    }

    /// <summary>Returns the number of tiles with an obstacle, without <see cref="BuriedHiddenTiles"/>; for chains the number of pairs, without
    /// <see cref="BuriedChains"/>; for stacks the extra tiles in each.</summary>
    public int GetAmount(TileEffectType effect) => Obstacles.Where(each => each.Effect == effect).Sum(each => each.Amount);

    static (string Name, int Count) ParseNameAndCount(string part)
    {
        var space = part.LastIndexOf(' ');
        return space > 0 && int.TryParse(part[(space + 1)..], out var count) ? (part[..space], count)
            : throw new FormatException($"\"{part}\" must end with a number");
    }

    [GeneratedRegex("  +")]
    private static partial Regex ColumnGap();
}
