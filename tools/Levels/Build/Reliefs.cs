namespace Trillium.Tools;

/// <summary>The reliefs from which levels are built.</summary>
static class Reliefs
{
    /// <summary>In the order in which they are introduced: the first ones from the beginning, then another one every hundred levels.</summary>
    public static readonly Relief[] All =
    [
        new("raised", Straight(IsPlain), Half(), Half(), Half()),
        new("terraced", Straight(IsPlain), Aside(), Half(), Half()),
        new("stepped", Straight(IsPlain), Up(), Half(), Half()),
        new("leaning", Aside(IsPlain), Half(), Half(), Half()),
        new("shingled", Up(IsPlain), Half(), Half(), Half()),
        new("outlined", Straight(IsPlain, (shape, spot) => shape.GetEdgeDistance(spot) == 0), Straight()),
        new("towers", Straight(IsCheckered), Straight()) { HidesFigure = true },
        new("rows", Straight((_, spot) => spot.Y / 2 % 2 == 0), Aside(), Aside()) { HidesFigure = true },

        new("ridged", Aside(IsPlain, Within(0.6)), Aside(Within(0.45)), Aside(Within(0.3)), Aside(Within(0.2)))
        {
            HidesOutline = true, RequiresSymmetry = true,
        },
        new("banked", Straight(IsPlain), Up(Above(0.2)), Up(Above(0.4)), Up(Above(0.55))) { MinDepth = 2 },
        new("ringed", Straight(), Half(), Straight((shape, spot) => (int)shape.GetCenterDistance(spot) % 2 == 1), Straight())
        {
            HidesFigure = true, MinDepth = 3,
        },
        new("slab", Straight(), Half(), Straight(), Half()) { HidesOutline = true, MinDepth = 3 },
        new("walled", Straight(IsPlain, (shape, spot) => shape.GetEdgeDistance(spot) == 0),
            Straight((shape, spot) => shape.IsCorner(spot)), Straight()),
        new("beds", Straight(), Half(), Straight(IsBed), Half()) { HidesFigure = true, MinDepth = 3 },
        new("twin towers", Straight(IsPlain), Straight((shape, spot) => shape.GetRelativeAxisDistance(spot) is > 0.2 and < 0.8), Half(), Up())
        {
            RequiresSymmetry = true, MinDepth = 2,
        },
        new("belts", Straight(), Half((_, spot) => spot.Y / 2 % 2 == 0), Aside(), Aside()) { HidesFigure = true, MinDepth = 2 },
        new("winding", Straight(), Half(), Straight(Past(0.33)), Straight(Past(0.67))) { HidesOutline = true, MinDepth = 3 },
        new("sawtooth", Straight(), Half(), Straight(Teeth(0)), Straight(Teeth(1))) { HidesFigure = true, MinDepth = 3 },
        new("keep", Straight(IsPlain, (shape, spot) => shape.GetEdgeDistance(spot) == 0 || IsCore(shape, spot)), Straight(IsCore), Straight()),
        new("wings", Straight(), Half((shape, spot) => shape.GetAxisDistance(spot) >= 2), Half(), Half())
        {
            HidesFigure = true, RequiresSymmetry = true, MinDepth = 2,
        },
        new("parquet", Straight(IsPlain), Either((shape, spot) => shape.IsParquet(spot)), Straight()) { MinDepth = 2 },
        new("bridged", Straight(), Across((_, spot) => spot.Y / 2 % 2 == 0), Straight()) { HidesFigure = true, MinDepth = 2 },
        new("echoed", Straight(IsPlain), Straight((shape, spot) => shape.IsInSmallerCopy(spot, 1.6)), Half(), Half()) { MinDepth = 2 },
        new("pillars", Straight(), Half((shape, spot) => shape.GetAxisDistance(spot) / 2 % 2 == 0), Up(), Up())
        {
            HidesFigure = true, RequiresSymmetry = true, MinDepth = 2,
        },
        new("carved", Straight(), Half(IsPlain), Half(), Half()) { MinDepth = 2 },
        new("stripes", Straight(), Straight((shape, spot) => shape.GetAxisDistance(spot) / 2 % 2 == 0), Up())
        {
            HidesFigure = true, RequiresSymmetry = true, MinDepth = 2,
        },
        new("studs", Straight(), Half(), Straight(IsCheckered)) { HidesFigure = true, MinDepth = 3 },
    ];

    const int InitialCount = 8;

    /// <summary>Returns the reliefs that have been introduced up to this level, the newest one last.</summary>
    public static IEnumerable<Relief> GetIntroduced(int level) => All.Take(InitialCount + (level - 1) / 100);

    static bool IsCheckered(FigureShape shape, Spot spot) => (shape.GetAxisDistance(spot) / 2 + spot.Y / 2) % 2 == 0;

    static bool IsPlain(FigureShape shape, Spot spot) => !shape.TouchesDetail(spot);

    static bool IsCore(FigureShape shape, Spot spot) => shape.GetCenterDistance(spot) < 1.5;

    /// <summary>Squares of two by two tiles with paths between them.</summary>
    static bool IsBed(FigureShape shape, Spot spot) => shape.GetAxisDistance(spot) / 2 % 3 > 0 && (spot.Y - shape.Bottom) / 2 % 3 < 2;

    /// <summary>Selects diagonal rows with a sawtooth profile, as far as they are higher than this.</summary>
    static Func<FigureShape, Spot, bool> Teeth(int height) => (shape, spot) => (shape.GetAxisDistance(spot) / 2 + spot.Y / 2) % 3 > height;

    static Func<FigureShape, Spot, bool> Within(double limit) => (shape, spot) => shape.GetRelativeAxisDistance(spot) < limit;
    static Func<FigureShape, Spot, bool> Above(double limit) => (shape, spot) => shape.GetRelativeHeight(spot) > limit;
    static Func<FigureShape, Spot, bool> Past(double limit) => (shape, spot) => shape.GetAngle(spot) > limit;

    static ReliefLayer Half(params Func<FigureShape, Spot, bool>[] filters) => new(LayerOffset.Half, filters);
    static ReliefLayer Straight(params Func<FigureShape, Spot, bool>[] filters) => new(LayerOffset.Straight, filters);
    static ReliefLayer Aside(params Func<FigureShape, Spot, bool>[] filters) => new(LayerOffset.Aside, filters);
    static ReliefLayer Up(params Func<FigureShape, Spot, bool>[] filters) => new(LayerOffset.Up, filters);
    static ReliefLayer Either(params Func<FigureShape, Spot, bool>[] filters) => new(LayerOffset.Either, filters);
    static ReliefLayer Across(params Func<FigureShape, Spot, bool>[] filters) => new(LayerOffset.Across, filters);
}
