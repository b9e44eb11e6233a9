namespace Trillium.Tools;

/// <summary>A way to build layers upon a figure, storey by storey.</summary>
sealed record Dressing(string Name, params Storey[] Storeys)
{
    /// <summary>It follows the upright axis, which only suits figures that are alike on both sides of it.</summary>
    public bool NeedsMirror { get; init; }

    public IEnumerable<Spot[]> Build(Figure figure, int depth)
    {
        var paper = new Paper(figure);
        var below = figure.Ground;
        foreach (var storey in Storeys.Take(depth))
        {
            below = [.. storey.Build(below, paper)];
            if (below.Length == 0) yield break;
            yield return below;
        }
    }
}
