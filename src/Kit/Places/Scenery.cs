using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The game's own places. Little moves in each, and slowly, so that the eye stays with the tiles.</summary>
public static class Scenery
{
    /// <summary>A quieter tune, for water and for the night.</summary>
    const string ByWater = "MusicBG3";

    internal static readonly Animal Rabbit = new("rabbit") { LeftEar = new(122, 102), RightEar = new(198, 102) };

    public static readonly Place Garden = new("garden")
    {
        Layers =
        [
            new("sky"), Drifts("cloud-1"), Drifts("cloud-2"), Drifts("cloud-3"), new("back"), .. Glitters(4),
        ],
        Life = () => [new FrontDoor { Position = new(480, 1003.4f) }, Smoke(692, 668), new Visitor(264, 908, 62), new Visitor(800, 590, 46)],
        Animal = new("duckling") { RightEar = new(160, 50), Size = 0.4f, Wave = new(0, 40) },
        Stage = new(218, 1396),
        Foreground = [new("front"), .. Sway("flower", 1.2f, (70, 1660), (1012, 1650))],
        Air = [Air.Pollen, Air.Petals with { PerSecond = 0.25f }],
    };

    public static readonly Place Glade = new("glade")
    {
        Layers =
        [
            new("back"), .. Glitters(7),
            .. Sway("sprig", 1.6f, (60, 150), (160, 60), (700, -30), (820, 0), (1030, 150), (10, 60), (110, 0), (980, -10), (1070, 60)),
        ],
        Animal = Rabbit,
        Stage = new(770, 1462),
        HomeStage = new(690, 1350),
        Foreground = [new("ferns"), .. Sway("trillium", 2, (62, 1470), (164, 1490), (1012, 1470), (916, 1490)), new("ground")],
        Air = [Air.Pollen with { PerSecond = 3, Size = (12, 34) }, Air.Leaves],
    };

    public static readonly Place Orchard = new("orchard")
    {
        Layers =
        [
            new("sky-and-hills"), new("sails") { Root = new(700, 538), Turn = 90, Motion = LayerMotion.Flows, Seconds = 9 }, new("back"),
            .. Sway("apple", 3, (60, 380), (164, 254), (262, 116), (1016, 388), (930, 270), (836, 146)),
            new("front"),
        ],
        Animal = new("kitten"),
        Air = [Air.Pollen, Air.Petals with { Pictures = ["effects/petal"], PerSecond = 0.5f }],
    };

    public static readonly Place Pond = new("pond")
    {
        Layers =
        [
            new("back"), new("lilies"), .. Glitters(9), new("boat") { Root = new(236, 830), Turn = 1.5f, Way = new(0, 3), Seconds = 5 }, new("twigs"),
            .. Sway("twig", 1.2f, (150, -90), (260, -60), (850, -110), (960, -60), (-10, -20), (90, -40), (200, -80), (800, -110), (905, -60),
                (1090, -10)),
            new("front"),
        ],
        Animal = new("frog") { LeftEar = new(110, 74), RightEar = new(204, 74) },
        Music = ByWater,
        Air = [Air.Pollen],
    };

    public static readonly Place Lavender = new("lavender")
    {
        Layers =
        [
            new("sky"), Drifts("cloud-1"), Drifts("cloud-2"), new("back"),
            .. Sway("wisteria", 2, (40, 250), (120, 180), (196, 130), (290, 90), (1040, 250), (960, 180), (884, 130), (790, 90), (400, 50),
                (680, 50)),
            new("leaves"), new("lawn"), new("shade"),
        ],
        Life = () => [new Visitor(329, 1220, 62), new Visitor(758, 1180, 48)],
        Animal = new("lamb"),
        HomeStage = new(690, 1350),
        LaterLight = PlaceLight.Moon,
        Foreground = [.. Sway("lavender", 2, (40, 1420), (86, 1434), (176, 1436), (6, 1436), (1040, 1420), (994, 1434), (904, 1436), (1074, 1436))],
        Air = [Air.Pollen with { PerSecond = 3 }, Air.Petals with { Pictures = ["effects/petal-berry"], PerSecond = 0.3f }],
    };

    public static readonly Place Autumn = new("autumn")
    {
        Layers = [new("back"), .. Sway("twig", 3, (70, 420), (186, 262), (318, 130), (764, 130), (896, 262), (1010, 420)), new("front")],
        Animal = new("hedgehog"),
        Air = [Air.Leaves with { Pictures = ["effects/leaf-autumn"], PerSecond = 0.8f }],
    };

    public static readonly Place Waterfall = new("waterfall")
    {
        Layers =
        [
            new("back"),
            new("streaks") { Way = new(0, 110), Motion = LayerMotion.Flows, Seconds = 1.8f },
            new("streaks") { Way = new(0, 110), Motion = LayerMotion.Flows, Seconds = 1.8f, Ahead = 0.5f },
            new("spray"), .. Glitters(6),
            .. Sway("sprig", 1.6f, (60, 150), (170, 60), (690, -40), (820, 0), (930, 60), (10, 60), (110, 0), (980, -10), (1070, 60)),
            new("blossoms"), new("shore"), new("front"),
        ],
        Animal = new("otter"),
        HomeStage = new(690, 1350),
        Foreground = [.. Sway("flower", 2, (66, 1440), (160, 1470), (1014, 1440), (920, 1470))],
        Music = ByWater,
        Air = [Air.Pollen with { Pictures = ["effects/bubble"], PerSecond = 1, Size = (10, 22) }],
    };

    public static readonly Place Night = new("night")
    {
        Layers =
        [
            new("back"), .. Sway("sprig", 1.6f, (60, 150), (170, 60), (820, 0), (930, 60), (10, 60), (110, 0), (980, -10), (1070, 60)),
            .. Sway("lantern", 2.4f, (130, 114), (262, 47), (964, 134), (830, 61), (46, 392), (1040, 422)),
            new("front"),
        ],
        Animal = new("owl"),
        LaterLight = PlaceLight.Aurora,
        Stage = new(700, 1462),
        Music = ByWater,
        Air = [Air.Fireflies],
    };

    public static readonly Place Blossom = new("blossom")
    {
        Layers =
        [
            new("back"), .. Glitters(5), new("ducks") { Way = new(16, -3), Seconds = 11 },
            .. Sway("twig", 3, (96, 470), (232, 250), (372, 116), (714, 112), (850, 250), (990, 474)),
            new("front"),
        ],
        Animal = new("panda"),
        Air = [Air.Petals with { Pictures = ["effects/petal-rose", "effects/petal"], PerSecond = 1.2f }],
    };

    public static readonly Place Snow = new("snow")
    {
        Layers =
        [
            new("back"), .. Glitters(4),
            .. Sway("twig", 1.4f, (60, -20), (190, -60), (880, -60), (1020, -20), (0, 180), (1080, 180), (440, -110), (630, -110), (0, -20),
                (120, -50), (250, -100), (820, -100), (960, -50), (1080, -20)),
            new("snow-above"), new("front"),
        ],
        Life = () => [Smoke(430, 722)],
        Animal = new("fox"),
        Music = ByWater,
        Air = [Air.Snow],
    };

    /// <summary>The places of the levels, in the order of the way.</summary>
    public static IReadOnlyList<Place> OnTheWay { get; } = [Glade, Orchard, Pond, Lavender, Autumn, Waterfall, Night, Blossom, Snow];

    /// <summary>One of the places on the way, by the name of its drawing.</summary>
    public static Place Find(string name) => OnTheWay.First(place => place.Name == name);

    /// <summary>Sprigs, flowers or lanterns, numbered from 1, that sway about their roots, each at its own pace.</summary>
    internal static IEnumerable<PlaceLayer> Sway(string part, float degrees, params (float X, float Y)[] roots) => roots.Select((root, i) =>
        new PlaceLayer($"{part}-{i + 1}") { Root = new(root.X, root.Y), Turn = degrees, Seconds = 5 + i * 1.7f % 2, Ahead = i * 0.37f % 1 });

    /// <summary>Strokes of light on running water, numbered from 1.</summary>
    internal static IEnumerable<PlaceLayer> Glitters(int count) => Enumerable.Range(0, count).Select(i =>
        new PlaceLayer($"glint-{i + 1}") { Way = new(14, 0), Motion = LayerMotion.Flows, Seconds = 3 + i * 0.7f % 1.5f, Ahead = i * 0.37f % 1 });

    internal static PlaceLayer Drifts(string cloud) => new(cloud) { Way = new(24, 0), Seconds = 80 };

    internal static Box Smoke(float x, float y) => new("smoke")
    {
        Anchor = Anchor.TopLeft, Position = new(x, y), Children = [new Particles(Air.Smoke) { Lead = 8 }],
    };
}
