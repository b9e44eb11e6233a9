namespace Trillium.Tools;

/// <summary>One layer of a relief. Tiles lie where the layer below supports them and all filters match.</summary>
sealed record ReliefLayer(LayerOffset Offset, params Func<FigureShape, Spot, bool>[] Filters)
{
    public IEnumerable<Spot> Build(Spot[] below, FigureShape shape) =>
        FindSupported(below).Where(spot => Filters.All(matches => matches(shape, spot)));

    /// <summary>Returns the positions that the layer below supports. Some offsets use only the even or only the odd positions of each row, so that
    /// tiles in a row do not overlap.</summary>
    IEnumerable<Spot> FindSupported(Spot[] below)
    {
        if (Offset == LayerOffset.Straight) return below;
        if (Offset == LayerOffset.Across) return BridgeGaps(below);
        var supportedQuarters = below.SelectMany(spot => spot.Quarters).ToHashSet();
        if (Offset == LayerOffset.Either)
        {
            return below.SelectMany(spot => (Spot[])[spot.Moved(1, 0), spot.Moved(-1, 0), spot.Moved(0, 1), spot.Moved(0, -1)])
                .Distinct().Where(spot => spot.Quarters.All(supportedQuarters.Contains));
        }
        var (x, y) = Offset switch { LayerOffset.Diagonal => (1, 1), LayerOffset.Aside => (1, 0), _ => (0, 1) };
        return
            from spot in below.SelectMany(spot => (Spot[])[spot.Moved(x, y), spot.Moved(-x, y), spot.Moved(x, -y), spot.Moved(-x, -y)]).Distinct()
            where spot.Quarters.All(supportedQuarters.Contains)
            group spot by spot.Y into row
            from spot in row.GroupBy(spot => spot.X % 2).MaxBy(parity => parity.Count())!
            select spot;
    }

    /// <summary>Returns a pair of tiles over each gap that is one tile wide. Half of each tile is supported.</summary>
    static IEnumerable<Spot> BridgeGaps(Spot[] below) =>
        from support in below
        where below.Contains(support.Moved(4, 0)) && !below.Any(support.Moved(2, 0).Overlaps)
        from spot in (Spot[])[support.Moved(1, 0), support.Moved(3, 0)]
        select spot;
}
