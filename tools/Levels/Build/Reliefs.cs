namespace Trillium.Tools;

/// <summary>The available reliefs: patterns by which layers of tiles are built on a figure.</summary>
static class Reliefs
{
    /// <summary>The reliefs, in the order in which they are introduced.</summary>
    public static readonly Relief[] All =
    [
        new("raised", Straight(IsPlain), Diagonal(), Diagonal(), Diagonal()),
        new("terraced", Straight(IsPlain), Aside(), Diagonal(), Diagonal()),
        new("stepped", Straight(IsPlain), Vertical(), Diagonal(), Diagonal()),
        new("leaning", Aside(IsPlain), Diagonal(), Diagonal(), Diagonal()),
        new("shingled", Vertical(IsPlain), Diagonal(), Diagonal(), Diagonal()),
        new("outlined", Straight(IsPlain, (shape, spot) => shape.GetEdgeDistance(spot) == 0), Straight()),
        new("towers", Straight(IsCheckered), Straight()) { HidesFigure = true },
        new("rows", Straight((_, spot) => spot.Y / 2 % 2 == 0), Aside(), Aside()) { HidesFigure = true },

        new("ridged", Aside(IsPlain, NearAxis(0.6)), Aside(NearAxis(0.45)), Aside(NearAxis(0.3)), Aside(NearAxis(0.2)))
        {
            HidesOutline = true, RequiresSymmetry = true,
        },
        new("banked", Straight(IsPlain), Vertical(Above(0.2)), Vertical(Above(0.4)), Vertical(Above(0.55))) { MinDepth = 2 },
        new("ringed", Straight(), Diagonal(), Straight((shape, spot) => (int)shape.GetCenterDistance(spot) % 2 == 1), Straight())
        {
            HidesFigure = true, MinDepth = 3,
        },
        new("slab", Straight(), Diagonal(), Straight(), Diagonal()) { HidesOutline = true, MinDepth = 3 },
        new("walled", Straight(IsPlain, (shape, spot) => shape.GetEdgeDistance(spot) == 0),
            Straight((shape, spot) => shape.IsCorner(spot)), Straight()),
        new("beds", Straight(), Diagonal(), Straight(IsBed), Diagonal()) { HidesFigure = true, MinDepth = 3 },
        new("twin towers", Straight(IsPlain), Straight((shape, spot) => shape.GetRelativeAxisDistance(spot) is > 0.2 and < 0.8), Diagonal(),
            Vertical())
        {
            RequiresSymmetry = true, MinDepth = 2,
        },
        new("belts", Straight(), Diagonal((_, spot) => spot.Y / 2 % 2 == 0), Aside(), Aside()) { HidesFigure = true, MinDepth = 2 },
        new("winding", Straight(), Diagonal(), Straight(PastAngle(0.33)), Straight(PastAngle(0.67))) { HidesOutline = true, MinDepth = 3 },
        new("sawtooth", Straight(), Diagonal(), Straight(Teeth(0)), Straight(Teeth(1))) { HidesFigure = true, MinDepth = 3 },
        new("keep", Straight(IsPlain, (shape, spot) => shape.GetEdgeDistance(spot) == 0 || IsCore(shape, spot)), Straight(IsCore), Straight()),
        new("wings", Straight(), Diagonal((shape, spot) => shape.GetAxisDistance(spot) >= 2), Diagonal(), Diagonal())
        {
            HidesFigure = true, RequiresSymmetry = true, MinDepth = 2,
        },
        new("parquet", Straight(IsPlain), Either((shape, spot) => shape.IsParquet(spot)), Straight()) { MinDepth = 2 },
        new("bridged", Straight(), Across((_, spot) => spot.Y / 2 % 2 == 0), Straight()) { HidesFigure = true, MinDepth = 2 },
        new("echoed", Straight(IsPlain), Straight((shape, spot) => shape.IsInSmallerCopy(spot, 1.6)), Diagonal(), Diagonal()) { MinDepth = 2 },
        new("pillars", Straight(), Diagonal((shape, spot) => shape.GetAxisDistance(spot) / 2 % 2 == 0), Vertical(), Vertical())
        {
            HidesFigure = true, RequiresSymmetry = true, MinDepth = 2,
        },
        new("carved", Straight(), Diagonal(IsPlain), Diagonal(), Diagonal()) { MinDepth = 2 },
        new("stripes", Straight(), Straight((shape, spot) => shape.GetAxisDistance(spot) / 2 % 2 == 0), Vertical())
        {
            HidesFigure = true, RequiresSymmetry = true, MinDepth = 2,
        },
        new("studs", Straight(), Diagonal(), Straight(IsCheckered)) { HidesFigure = true, MinDepth = 3 },
    ];

    const int InitialCount = 8;

    /// <summary>Returns the reliefs that have been introduced up to this level, the newest one last.</summary>
    public static IEnumerable<Relief> GetIntroduced(int level) => All.Take(InitialCount + (level - 1) / 100);

    static bool IsCheckered(FigureShape shape, Spot spot) => (shape.GetAxisDistance(spot) / 2 + spot.Y / 2) % 2 == 0;

    /// <summary>Whether the figure has no detail, such as an eye, below the tile.</summary>
    static bool IsPlain(FigureShape shape, Spot spot) => !shape.OverlapsDetail(spot);

    static bool IsCore(FigureShape shape, Spot spot) => shape.GetCenterDistance(spot) < 1.5;

    /// <summary>Whether the tile belongs to a flower bed. Beds have two by two tiles, with paths between them.</summary>
    static bool IsBed(FigureShape shape, Spot spot) => shape.GetAxisDistance(spot) / 2 % 3 > 0 && (spot.Y - shape.Bottom) / 2 % 3 < 2;

    /// <summary>Selects diagonal rows, like the teeth of a saw: two of three rows for height 0, and one of three for height 1.</summary>
    static Func<FigureShape, Spot, bool> Teeth(int height) => (shape, spot) => (shape.GetAxisDistance(spot) / 2 + spot.Y / 2) % 3 > height;

    static Func<FigureShape, Spot, bool> NearAxis(double limit) => (shape, spot) => shape.GetRelativeAxisDistance(spot) < limit;
    static Func<FigureShape, Spot, bool> Above(double limit) => (shape, spot) => shape.GetRelativeHeight(spot) > limit;
    static Func<FigureShape, Spot, bool> PastAngle(double limit) => (shape, spot) => shape.GetAngle(spot) > limit;

    static ReliefLayer Diagonal(params Func<FigureShape, Spot, bool>[] filters) => new(LayerOffset.Diagonal, filters);
    static ReliefLayer Straight(params Func<FigureShape, Spot, bool>[] filters) => new(LayerOffset.Straight, filters);
    static ReliefLayer Aside(params Func<FigureShape, Spot, bool>[] filters) => new(LayerOffset.Aside, filters);
    static ReliefLayer Vertical(params Func<FigureShape, Spot, bool>[] filters) => new(LayerOffset.Vertical, filters);
    static ReliefLayer Either(params Func<FigureShape, Spot, bool>[] filters) => new(LayerOffset.Either, filters);
    static ReliefLayer Across(params Func<FigureShape, Spot, bool>[] filters) => new(LayerOffset.Across, filters);
}
