namespace Trillium.Tools;

/// <summary>A way to build upon a figure, layer by layer.</summary>
sealed record Relief(string Name, params ReliefLayer[] Layers)
{
    /// <summary>It follows the upright axis, which only suits figures that are alike on both sides of it.</summary>
    public bool NeedsMirror { get; init; }

    /// <summary>It does not follow the figure, which is hard to recognise under it.</summary>
    public bool CutsUp { get; init; }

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
