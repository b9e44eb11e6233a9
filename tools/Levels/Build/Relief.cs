namespace Trillium.Tools;

/// <summary>A way to build upon a figure, layer by layer.</summary>
sealed record Relief(string Name, params ReliefLayer[] Layers)
{
    const int FewestTiles = 3;

    /// <summary>It follows the upright axis, which only suits figures that are alike on both sides of it.</summary>
    public bool NeedsMirror { get; init; }

    /// <summary>With fewer layers one does not see yet what it is.</summary>
    public int Least { get; init; } = 1;

    /// <summary>It does not follow the figure, which is hard to recognise under it.</summary>
    public bool CutsUp { get; init; }

    /// <summary>It leaves little of the outline, which only suits patterns.</summary>
    public bool Blurs { get; init; }

    public bool Suits(Figure figure, FigureShape shape) =>
        (!CutsUp || figure.IsAbstract) && (!Blurs || figure.CanLieOnSide) && (!NeedsMirror || shape.IsMirrored);

    /// <summary>How many layers it may have there: as long as none is all but empty.</summary>
    public IEnumerable<int> DepthsOn(Figure figure)
    {
        var most = Build(figure, Layers.Length).TakeWhile(layer => layer.Length >= FewestTiles).Count();
        return Enumerable.Range(1, most).Where(depth => depth >= Least);
    }

    public IEnumerable<Spot[]> Build(Figure figure, int depth)
    {
        var shape = new FigureShape(figure);
        var below = figure.Ground;
        foreach (var layer in Layers.Take(depth))
        {
            below = [.. layer.Build(below, shape)];
            if (below.Length == 0) yield break;
            yield return below;
        }
    }
}
