namespace Trillium.Tools;

/// <summary>All ways in which levels are built upon their figures.</summary>
static class Reliefs
{
    /// <summary>In the order in which players meet them: the first ones from the beginning, then a new one with each hundred levels.</summary>
    public static readonly Relief[] All =
    [
        new("raised", Straight(IsPlain), Half(), Half(), Half()),
        new("terraced", Straight(IsPlain), Aside(), Half(), Half()),
        new("stepped", Straight(IsPlain), Up(), Half(), Half()),
        new("leaning", Aside(IsPlain), Half(), Half(), Half()),
        new("shingled", Up(IsPlain), Half(), Half(), Half()),
        new("outlined", Straight(IsPlain, (shape, spot) => shape.Inside(spot) == 0), Straight()),
        new("towers", Straight(IsDark), Straight()) { CutsUp = true },
        new("rows", Straight((_, spot) => spot.Y / 2 % 2 == 0), Aside(), Aside()) { CutsUp = true },

        new("ridged", Aside(IsPlain, Within(0.6)), Aside(Within(0.45)), Aside(Within(0.3)), Aside(Within(0.2))) { Blurs = true, NeedsMirror = true },
        new("banked", Straight(IsPlain), Up(Above(0.2)), Up(Above(0.4)), Up(Above(0.55))) { Least = 2 },
        new("ringed", Straight(), Half(), Straight((shape, spot) => (int)shape.FromMiddle(spot) % 2 == 1), Straight()) { CutsUp = true, Least = 3 },
        new("slab", Straight(), Half(), Straight(), Half()) { Blurs = true, Least = 3 },
        new("walled", Straight(IsPlain, (shape, spot) => shape.Inside(spot) == 0), Straight((shape, spot) => shape.IsCorner(spot)), Straight()),
        new("beds", Straight(), Half(), Straight(IsBed), Half()) { CutsUp = true, Least = 3 },
        new("twin towers", Straight(IsPlain), Straight((shape, spot) => shape.Aside(spot) is > 0.2 and < 0.8), Half(), Up())
        {
            NeedsMirror = true, Least = 2,
        },
        new("belts", Straight(), Half((_, spot) => spot.Y / 2 % 2 == 0), Aside(), Aside()) { CutsUp = true, Least = 2 },
        new("winding", Straight(), Half(), Straight(Past(0.33)), Straight(Past(0.67))) { Blurs = true, Least = 3 },
        new("sawtooth", Straight(), Half(), Straight(Teeth(0)), Straight(Teeth(1))) { CutsUp = true, Least = 3 },
        new("keep", Straight(IsPlain, (shape, spot) => shape.Inside(spot) == 0 || IsCore(shape, spot)), Straight(IsCore), Straight()),
        new("wings", Straight(), Half((shape, spot) => shape.FromAxis(spot) >= 2), Half(), Half()) { CutsUp = true, NeedsMirror = true, Least = 2 },
        new("parquet", Straight(IsPlain), Either((shape, spot) => shape.IsParquet(spot)), Straight()) { Least = 2 },
        new("bridged", Straight(), Across((_, spot) => spot.Y / 2 % 2 == 0), Straight()) { CutsUp = true, Least = 2 },
        new("echoed", Straight(IsPlain), Straight((shape, spot) => shape.Echoes(spot, 1.6)), Half(), Half()) { Least = 2 },
        new("pillars", Straight(), Half((shape, spot) => shape.FromAxis(spot) / 2 % 2 == 0), Up(), Up())
        {
            CutsUp = true, NeedsMirror = true, Least = 2,
        },
        new("carved", Straight(), Half(IsPlain), Half(), Half()) { Least = 2 },
        new("stripes", Straight(), Straight((shape, spot) => shape.FromAxis(spot) / 2 % 2 == 0), Up())
        {
            CutsUp = true, NeedsMirror = true, Least = 2,
        },
        new("studs", Straight(), Half(), Straight(IsDark)) { CutsUp = true, Least = 3 },
    ];

    const int AtFirst = 8;

    /// <summary>The ways that players of this level know, the newest one last.</summary>
    public static IEnumerable<Relief> KnownAt(int level) => All.Take(AtFirst + (level - 1) / 100);

    static bool IsDark(FigureShape shape, Spot spot) => (shape.FromAxis(spot) / 2 + spot.Y / 2) % 2 == 0;

    static bool IsPlain(FigureShape shape, Spot spot) => !shape.TouchesDetail(spot);

    static bool IsCore(FigureShape shape, Spot spot) => shape.FromMiddle(spot) < 1.5;

    /// <summary>Squares of two by two tiles with paths between them.</summary>
    static bool IsBed(FigureShape shape, Spot spot) => shape.FromAxis(spot) / 2 % 3 > 0 && (spot.Y - shape.Bottom) / 2 % 3 < 2;

    /// <summary>What is higher than this of slanting rows that rise in two steps and fall in one.</summary>
    static Func<FigureShape, Spot, bool> Teeth(int height) => (shape, spot) => (shape.FromAxis(spot) / 2 + spot.Y / 2) % 3 > height;

    static Func<FigureShape, Spot, bool> Within(double limit) => (shape, spot) => shape.Aside(spot) < limit;
    static Func<FigureShape, Spot, bool> Above(double limit) => (shape, spot) => shape.Up(spot) > limit;
    static Func<FigureShape, Spot, bool> Past(double limit) => (shape, spot) => shape.Turn(spot) > limit;

    static ReliefLayer Half(params Func<FigureShape, Spot, bool>[] wanted) => new(Step.Half, wanted);
    static ReliefLayer Straight(params Func<FigureShape, Spot, bool>[] wanted) => new(Step.Straight, wanted);
    static ReliefLayer Aside(params Func<FigureShape, Spot, bool>[] wanted) => new(Step.Aside, wanted);
    static ReliefLayer Up(params Func<FigureShape, Spot, bool>[] wanted) => new(Step.Up, wanted);
    static ReliefLayer Either(params Func<FigureShape, Spot, bool>[] wanted) => new(Step.Either, wanted);
    static ReliefLayer Across(params Func<FigureShape, Spot, bool>[] wanted) => new(Step.Across, wanted);
}
