namespace Trillium.Tools;

/// <summary>All ways in which levels are built upon their figures.</summary>
static class Dressings
{
    public static readonly Dressing[] All =
    [
        new("dome", Half(), Half(), Half(), Half()),
        new("rim", Half((paper, spot) => paper.Inside(spot) <= 1), Half(), Straight()),
        new("spine", Half((paper, spot) => paper.FromAxis(spot) <= 3), Half(), Half(), Half()) { NeedsMirror = true },
        new("wings", Half((paper, spot) => paper.FromAxis(spot) >= 2), Half(), Half()) { NeedsMirror = true },
        new("belts", Half((_, spot) => spot.Y / 2 % 2 == 0), Aside(), Aside()),
        new("pillars", Half((paper, spot) => paper.FromAxis(spot) / 2 % 2 == 0), Up(), Up()) { NeedsMirror = true },
        new("bricks", Aside(), Aside(), Aside()),
        new("shingles", Up(), Up(), Up()),
        new("towers", Straight(IsDark), Straight(), Straight()),
        new("slab", Half(), Straight(), Half(), Straight()),
        new("steps", Half((paper, spot) => spot.Y < (paper.Top + paper.Bottom) / 2), Half(), Half()),
        new("walls", Straight((paper, spot) => paper.Inside(spot) == 0), Straight(), Straight()),
        new("stripes", Straight((paper, spot) => paper.FromAxis(spot) / 2 % 2 == 0), Straight(), Up()) { NeedsMirror = true },
        new("rows", Straight((_, spot) => spot.Y / 2 % 2 == 0), Aside(), Aside()),
        new("studs", Half(), Straight(IsDark), Straight()),
        new("spire", Half(), Half((paper, spot) => paper.FromAxis(spot) <= 2), Straight(), Straight()) { NeedsMirror = true },
        new("portrait", Half((paper, spot) => !paper.TouchesDetail(spot)), Straight(), Half()),
    ];

    static bool IsDark(Paper paper, Spot spot) => (paper.FromAxis(spot) / 2 + spot.Y / 2) % 2 == 0;

    static Storey Half(Func<Paper, Spot, bool>? wanted = null) => new(Step.Half, wanted ?? Everything);
    static Storey Straight(Func<Paper, Spot, bool>? wanted = null) => new(Step.Straight, wanted ?? Everything);
    static Storey Aside() => new(Step.Aside, Everything);
    static Storey Up() => new(Step.Up, Everything);

    static bool Everything(Paper paper, Spot spot) => true;
}
