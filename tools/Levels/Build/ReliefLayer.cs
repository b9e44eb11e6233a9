namespace Trillium.Tools;

/// <summary>A rule for one layer: of all tiles that find full support after the step, those that the pattern wants.</summary>
sealed record ReliefLayer(Step Step, Func<FigureShape, Spot, bool> Wanted)
{
    public IEnumerable<Spot> Build(Spot[] below, FigureShape shape) => Supported(below).Where(spot => Wanted(shape, spot));

    IEnumerable<Spot> Supported(Spot[] below)
    {
        if (Step == Step.Straight) return below;
        var support = below.SelectMany(spot => spot.Quarters).ToHashSet();
        var (x, y) = Step switch { Step.Half => (1, 1), Step.Aside => (1, 0), _ => (0, 1) };
        return
            from spot in below.SelectMany(spot => (Spot[])[spot.Moved(x, y), spot.Moved(-x, y), spot.Moved(x, -y), spot.Moved(-x, -y)]).Distinct()
            where spot.Quarters.All(support.Contains)
            group spot by spot.Y into row
            from spot in row.GroupBy(spot => spot.X % 2).MaxBy(lattice => lattice.Count())!
            select spot;
    }
}
