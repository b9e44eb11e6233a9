namespace Trillium.Tools;

/// <summary>All ways in which levels are built upon their figures.</summary>
static class Reliefs
{
    public static readonly Relief[] All =
    [
        // These leave the figure whole, its details open.
        new("raised", Straight(IsPlain), Half(), Half(), Half()),
        new("carved", Half(IsPlain), Half(), Half(), Half()),
        new("terraced", Straight(IsPlain), Aside(), Half(), Half()),
        new("stepped", Straight(IsPlain), Up(), Half(), Half()),
        new("leaning", Aside(IsPlain), Half(), Half(), Half()),
        new("shingled", Up(IsPlain), Half(), Half(), Half()),
        new("outlined", Straight((shape, spot) => shape.Inside(spot) == 0 && IsPlain(shape, spot)), Straight()),
        new("slab", Half(IsPlain), Straight(), Half(), Half()),

        // These cut it to pieces, and suit patterns and letters.
        new("belts", Half((_, spot) => spot.Y / 2 % 2 == 0), Aside(), Aside()) { CutsUp = true },
        new("pillars", Half((shape, spot) => shape.FromAxis(spot) / 2 % 2 == 0), Up(), Up()) { CutsUp = true, NeedsMirror = true },
        new("towers", Straight(IsDark), Straight()) { CutsUp = true },
        new("stripes", Straight((shape, spot) => shape.FromAxis(spot) / 2 % 2 == 0), Up()) { CutsUp = true, NeedsMirror = true },
        new("rows", Straight((_, spot) => spot.Y / 2 % 2 == 0), Aside(), Aside()) { CutsUp = true },
        new("studs", Half(), Straight(IsDark)) { CutsUp = true },
        new("wings", Half((shape, spot) => shape.FromAxis(spot) >= 2), Half(), Half()) { CutsUp = true, NeedsMirror = true },
    ];

    static bool IsDark(FigureShape shape, Spot spot) => (shape.FromAxis(spot) / 2 + spot.Y / 2) % 2 == 0;

    static bool IsPlain(FigureShape shape, Spot spot) => !shape.TouchesDetail(spot);

    static ReliefLayer Half(Func<FigureShape, Spot, bool>? wanted = null) => new(Step.Half, wanted ?? Everything);
    static ReliefLayer Straight(Func<FigureShape, Spot, bool>? wanted = null) => new(Step.Straight, wanted ?? Everything);
    static ReliefLayer Aside(Func<FigureShape, Spot, bool>? wanted = null) => new(Step.Aside, wanted ?? Everything);
    static ReliefLayer Up(Func<FigureShape, Spot, bool>? wanted = null) => new(Step.Up, wanted ?? Everything);

    static bool Everything(FigureShape shape, Spot spot) => true;
}
