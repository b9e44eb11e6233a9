namespace Trillium.Kit;

/// <summary>The game's own places.</summary>
public static class Scenery
{
    public static readonly Place Garden = new("garden")
    {
        Animal = new("duckling") { Size = 0.4f, Wave = new(0, 40) },
        Stage = new(196, 1372),
        Air = [Air.Pollen, Air.Petals with { PerSecond = 0.25f }],
    };

    static readonly Place glade = new("glade")
    {
        Layers =
        [
            new("back"), new("glints") { Way = new(12, 4), Flows = true, Seconds = 3 },
            Sways("sprig-1", 60, 150), Sways("sprig-2", 160, 60), Sways("sprig-3", 700, -30), Sways("sprig-4", 820, 0), Sways("sprig-5", 1030, 150),
            Sways("sprig-6", 10, 60), Sways("sprig-7", 110, 0), Sways("sprig-8", 980, -10), Sways("sprig-9", 1070, 60),
        ],
        Foreground =
        [
            new("ferns"), Sways("trillium-1", 62, 1470), Sways("trillium-2", 164, 1490), Sways("trillium-3", 1012, 1470), Sways("trillium-4", 916, 1490),
            new("ground"),
        ],
        Animal = new("rabbit")
        {
            Neck = new(139, 181), LeftEar = new(106, 114), RightEar = new(157, 113), LeftPaw = new(114, 239), RightPaw = new(143, 239),
            Tail = new(267, 271), Wave = new(72, 62),
        },
        Stage = new(770, 1462),
        Air = [Air.Pollen with { PerSecond = 3, Size = (12, 34) }, Air.Leaves],
    };

    static readonly Place orchard = new("orchard")
    {
        Animal = new("kitten"),
        Air = [Air.Pollen, Air.Petals with { Pictures = ["effects/petal"], PerSecond = 0.5f }],
    };

    static readonly Place pond = new("pond")
    {
        Animal = new("frog") { LeftEar = new(110, 74), RightEar = new(204, 74) },
        Air = [Air.Pollen, Air.Glints with { Field = new(900, 420) }],
    };

    static readonly Place lavender = new("lavender")
    {
        Animal = new("lamb"),
        Air = [Air.Pollen with { PerSecond = 3 }, Air.Petals with { Pictures = ["effects/petal-berry"], PerSecond = 0.3f }],
        Life = () => [new Visitor(329, 1220, 62), new Visitor(758, 1180, 48)],
    };

    static readonly Place autumn = new("autumn")
    {
        Animal = new("hedgehog"),
        Air = [Air.Leaves with { Pictures = ["effects/leaf-autumn"], PerSecond = 0.8f }],
    };

    static readonly Place waterfall = new("waterfall")
    {
        Animal = new("otter"),
        Air = [Air.Pollen with { Pictures = ["effects/bubble"], PerSecond = 1, Size = (10, 22) }, Air.Glints with { Field = new(420, 900) }],
    };

    static readonly Place night = new("night")
    {
        Animal = new("owl"),
        Air = [Air.Fireflies],
    };

    static readonly Place blossom = new("blossom")
    {
        Animal = new("panda"),
        Air = [Air.Petals with { Pictures = ["effects/petal-rose", "effects/petal"], PerSecond = 1.2f }],
    };

    static readonly Place snow = new("snow")
    {
        Animal = new("fox"),
        Air = [Air.Snow],
    };

    /// <summary>The places of the levels, in the order of the way.</summary>
    public static IReadOnlyList<Place> OnTheWay { get; } = [glade, orchard, pond, lavender, autumn, waterfall, night, blossom, snow];

    /// <summary>A sprig or a flower that sways about its root.</summary>
    static PlaceLayer Sways(string part, float x, float y, float degrees = 1.6f) =>
        new(part) { Root = new(x, y), Turn = degrees, Seconds = 6 + x % 3, Ahead = x * 0.37f % 1 };
}
