namespace Trillium.Tools;

/// <summary>A pattern by which layers are built on a figure.</summary>
sealed record Relief(string Name, params ReliefLayer[] Layers)
{
    const int MinTilesPerLayer = 3;

    public bool RequiresSymmetry { get; init; }

    /// <summary>Minimum number of layers that make the pattern recognizable.</summary>
    public int MinDepth { get; init; } = 1;

    /// <summary>Whether the pattern makes figures hard to recognize, and so suits only abstract ones.</summary>
    public bool HidesFigure { get; init; }

    /// <summary>Whether the pattern hides most of the figure's outline, and so suits only patterns and ornaments.</summary>
    public bool HidesOutline { get; init; }

    public bool Suits(Figure figure, FigureShape shape) =>
        (!HidesFigure || figure.IsAbstract) && (!HidesOutline || figure.CanBeRotated) && (!RequiresSymmetry || shape.IsSymmetric);

    /// <summary>Returns the possible numbers of layers on this figure. No layer may be almost empty.</summary>
    public IEnumerable<int> GetDepths(Figure figure)
    {
        var maxDepth = Build(figure, Layers.Length).TakeWhile(layer => layer.Length >= MinTilesPerLayer).Count();
        return Enumerable.Range(1, maxDepth).Where(depth => depth >= MinDepth);
    }

    public IEnumerable<Spot[]> Build(Figure figure, int depth)
    {
        var shape = new FigureShape(figure);
        var spots = figure.Ground;
        foreach (var layer in Layers.Take(depth))
        {
            spots = [.. layer.Build(spots, shape)];
            if (spots.Length == 0) yield break;
            yield return spots;
        }
    }
}
