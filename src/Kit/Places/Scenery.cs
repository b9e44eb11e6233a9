using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The default background scenes of the home screen and the levels.</summary>
public static class Scenery
{
    /// <summary>Music for quiet places, such as the pond.</summary>
    static readonly string[] quietMusic = ["MusicBG3", "MusicBG2"];

    internal static readonly Animal Rabbit = new("rabbit") { LeftEar = new(122, 102), RightEar = new(198, 102) };

    public static readonly Place Garden = new("garden")
    {
        DefaultPopUpTone = PopUpTones.Garden,
        Layers = [new("sky"), Drifts("cloud-1"), Drifts("cloud-2"), Drifts("cloud-3"), new("back"), .. Glints(4)],
        CreateExtras = () => [new FrontDoor { Position = new(480, 1003.4f) }, Smoke(692, 668), new HoveringButterfly(264, 908, 62),
            new HoveringButterfly(800, 590, 46)],
        Animal = new("duckling") { RightEar = new(160, 50), SpaceBelowBody = 16, Zoom = 0.4f, CheerAngles = new(0, 40) },
        AnimalPosition = new(218, 1396),
        Foreground = [new("front"), .. Sway("flower", 1.2f, (70, 1660), (1012, 1650))],
        Particles = [AmbientParticles.Pollen, AmbientParticles.Petals with { PerSecond = 0.25f }],
    };

    public static readonly Place Glade = new("glade")
    {
        Layers =
        [
            new("back"), .. Glints(7),
            .. Sway("sprig", 1.6f, (60, 150), (160, 60), (700, -30), (820, 0), (1030, 150), (10, 60), (110, 0), (980, -10), (1070, 60)),
        ],
        CreateExtras = () => [Smoke(509, 690)],
        Animal = Rabbit,
        AnimalPosition = new(770, 1462),
        Foreground = [new("ferns"), .. Sway("trillium", 2, (62, 1470), (164, 1490), (1012, 1470), (916, 1490)), new("ground")],
        Particles = [AmbientParticles.Pollen with { PerSecond = 3, Size = (12, 34) }, AmbientParticles.Leaves],
    };

    public static readonly Place Orchard = new("orchard")
    {
        Layers =
        [
            new("back"), new("sails") { Pivot = new(700, 538), Angle = 90, Motion = LayerMotion.Flows, Period = 9 },
            .. Sway("apple", 3, (60, 380), (164, 254), (262, 116), (1016, 388), (930, 270), (836, 146)),
            new("front"),
        ],
        Animal = new("kitten"),
        Particles = [AmbientParticles.Pollen, AmbientParticles.Petals with { Pictures = ["effects/petal"], PerSecond = 0.5f }],
    };

    public static readonly Place Pond = new("pond")
    {
        Layers =
        [
            new("back"), new("lilies"), .. Glints(9),
            new("boat") { Pivot = new(236, 830), Angle = 1.5f, Movement = new(0, 3), Period = 5 }, new("twigs"),
            .. Sway("twig", 1.2f, (150, -90), (260, -60), (850, -110), (960, -60), (-10, -20), (90, -40), (200, -80), (800, -110), (905, -60),
                (1090, -10)),
            new("front"),
        ],
        Animal = new("frog") { LeftEar = new(110, 74), RightEar = new(204, 74) },
        Music = quietMusic,
        Particles = [AmbientParticles.Pollen],
    };

    public static readonly Place Lavender = new("lavender")
    {
        DimmerTint = DimmerTint.Berry,
        DefaultPopUpTone = PopUpTones.Lavender,
        Layers =
        [
            new("sky"), Drifts("cloud-1"), Drifts("cloud-2"), new("back"),
            .. Sway("wisteria", 2, (40, 250), (120, 180), (196, 130), (290, 90), (1040, 250), (960, 180), (884, 130), (790, 90), (400, 50),
                (680, 50)),
            new("leaves"), new("lawn"), new("shade"),
        ],
        CreateExtras = () => [new HoveringButterfly(329, 1220, 62), new HoveringButterfly(758, 1180, 48)],
        FlowerSet = "evening",
        Animal = new("lamb"),
        RepeatLight = PlaceLight.Moon,
        Foreground = [.. Sway("lavender", 2, (40, 1420), (86, 1434), (176, 1436), (6, 1436), (1040, 1420), (994, 1434), (904, 1436), (1074, 1436))],
        Particles =
        [
            AmbientParticles.Pollen with { PerSecond = 3 }, AmbientParticles.Petals with { Pictures = ["effects/petal-berry"], PerSecond = 0.3f },
        ],
    };

    public static readonly Place Autumn = new("autumn")
    {
        DimmerTint = DimmerTint.Rose,
        DefaultPopUpTone = PopUpTones.Autumn,
        Layers = [new("back"), .. Sway("twig", 3, (70, 420), (186, 262), (318, 130), (764, 130), (896, 262), (1010, 420)), new("front")],
        FlowerSet = "autumn",
        Animal = new("hedgehog"),
        Particles = [AmbientParticles.Leaves with { Pictures = ["effects/leaf-autumn"], PerSecond = 0.8f }],
    };

    public static readonly Place Waterfall = new("waterfall")
    {
        Layers =
        [
            new("back"), Flows("streaks", 0, 110, 1.8f), Flows("streaks", 0, 110, 1.8f, phase: 0.5f), new("spray"), .. Glints(6),
            .. Sway("sprig", 1.6f, (60, 150), (170, 60), (690, -40), (820, 0), (930, 60), (10, 60), (110, 0), (980, -10), (1070, 60)),
            new("blossoms"), new("shore"), new("front"),
        ],
        Animal = new("otter"),
        Foreground = [.. Sway("flower", 2, (66, 1440), (160, 1470), (1014, 1440), (920, 1470))],
        Music = quietMusic,
        Particles = [AmbientParticles.Pollen with { Pictures = ["effects/bubble"], PerSecond = 1, Size = (10, 22) }],
    };

    public static readonly Place Night = new("night")
    {
        DimmerTint = DimmerTint.Sea,
        DefaultPopUpTone = PopUpTones.Night,
        Layers =
        [
            new("back"), .. Sway("sprig", 1.6f, (60, 150), (170, 60), (820, 0), (930, 60), (10, 60), (110, 0), (980, -10), (1070, 60)),
            .. Sway("lantern", 2.4f, (130, 114), (262, 47), (964, 134), (830, 61), (46, 392), (1040, 422)),
            new("front"),
        ],
        FlowerSet = "evening",
        Animal = new("owl"),
        RepeatLight = PlaceLight.Aurora with { Glow = "scenes/night#aurora" },
        AnimalPosition = new(700, 1462),
        Music = quietMusic,
        Particles = [AmbientParticles.Fireflies],
    };

    public static readonly Place Blossom = new("blossom")
    {
        DimmerTint = DimmerTint.Berry,
        Layers =
        [
            new("back"), .. Glints(5), new("ducks") { Movement = new(16, -3), Period = 11 },
            .. Sway("twig", 3, (96, 470), (232, 250), (372, 116), (714, 112), (850, 250), (990, 474)),
            new("front"),
        ],
        Animal = new("panda"),
        Particles = [AmbientParticles.Petals with { Pictures = ["effects/petal-rose", "effects/petal"], PerSecond = 1.2f }],
    };

    public static readonly Place Snow = new("snow")
    {
        DimmerTint = DimmerTint.Frost,
        DefaultPopUpTone = PopUpTones.Snow,
        Layers =
        [
            new("back"), .. Glints(4),
            .. Sway("twig", 1.4f, (60, -20), (190, -60), (880, -60), (1020, -20), (0, 180), (1080, 180), (440, -110), (630, -110), (0, -20),
                (120, -50), (250, -100), (820, -100), (960, -50), (1080, -20)),
            new("snow-above"), new("front"),
        ],
        CreateExtras = () => [Smoke(430, 722)],
        FlowerSet = "snow",
        Animal = new("fox"),
        // In the evening the snow reflects the colours of the sky.
        RepeatLight = PlaceLight.Evening with { Shade = "#FCEEFC" },
        Music = ["Christmas_Night", "MusicBG3", "MusicBG2"],
        Particles = [AmbientParticles.Snow],
    };

    public static readonly Place Alps = new("alps")
    {
        Layers =
        [
            new("back"), Drifts("cloud-1"), Drifts("cloud-2"), .. Glints(4), Flows("eagle", -170, -40, 34), new("meadow"), new("eaves"),
            .. Sway("bell", 3, (74, 250), (196, 194), (330, 130), (750, 130), (884, 194), (1006, 250)), new("front"),
            .. Sway("flower", 1.6f, (56, 1433), (16, 1499), (140, 1466), (220, 1480), (1032, 1437), (1070, 1500), (940, 1470)),
        ],
        CreateExtras = () => [Smoke(357, 834)],
        Animal = new("marmot"),
        // At dawn the sun shines on the peaks only.
        RepeatLight = new("#8692C8", "scenes/alps#dawn"),
        Particles = [AmbientParticles.Pollen, AmbientParticles.Seeds],
    };

    public static readonly Place Coral = new("coral")
    {
        DimmerTint = DimmerTint.Sea,
        Layers =
        [
            // The shoals move far beyond the canvas, so that they swim by only now and then.
            new("back"), Flows("shoal-1", 1700, -30, 44, phase: 0.22f), new("arch"), Flows("shoal-2", -1700, -30, 58, phase: 0.3f), .. Glints(5),
            .. Sway("kelp", 2, (11, 630), (1075, 653)), new("reef"), .. Sway("fan", 1.6f, (116, 1240), (968, 1244)), new("beds"),
            new("neighbours") { Movement = new(5, 4), Period = 7 }, new("front"), .. Sway("bloom", 2, (172, 1480), (946, 1480)), new("ground"),
        ],
        FlowerSet = "sea",
        Animal = new("turtle") { CheerAngles = new(78, -78) },
        RepeatLight = new("#807AD6", "scenes/coral#plankton"),
        Music = quietMusic,
        Particles = [AmbientParticles.Bubbles, AmbientParticles.Pollen with { PerSecond = 1 }],
    };

    public static readonly Place Lighthouse = new("lighthouse")
    {
        DimmerTint = DimmerTint.Sea,
        Layers =
        [
            new("sky"), Drifts("cloud"), new("back"), .. Glints(5),
            new("boat-1") { Pivot = new(566, 894), Angle = 2, Movement = new(0, 2), Period = 5 },
            new("boat-2") { Movement = new(30, 0), Period = 70 },
            new("gull-flying") { Movement = new(36, 10), Period = 16 }, new("stays"),
            .. Sway("flag", 5, (213, 155), (132, 217), (54, 277), (867, 155), (948, 217), (1026, 277)),
            new("foam") { Movement = new(0, 4), Period = 14 }, new("front"), Twitches("gull-head", 238, 1296, -12, 7),
            .. Sway("grass", 1.6f, (-8, 1440), (84, 1446), (1092, 1434), (1004, 1446)), new("cushions"),
        ],
        CreateExtras = () => [new LighthouseBeam()],
        FlowerSet = "sea",
        Animal = new("seal") { RightEar = new(206, 62), CheerAngles = new(80, -80) },
        RepeatLight = new("#918CD2", "scenes/lighthouse#dusk"),
        Music = quietMusic,
        Particles = [AmbientParticles.Pollen, AmbientParticles.Seeds],
    };

    public static readonly Place Market = new("market")
    {
        DimmerTint = DimmerTint.Rose,
        Layers =
        [
            new("sky"), Drifts("cloud-1"), Drifts("cloud-2"), new("back"),
            Flows("stream-1", -6, 34, 1.2f), Flows("stream-2", 6, 34, 1.2f, phase: 0.5f), new("sign") { Pivot = new(264, 696), Angle = 3 },
            .. Sway("pennant", 5, (252, 532), (221, 515), (190, 495), (840, 558), (866, 544), (892, 529)),
            Twitches("sparrow-1", 384, 1242, 28, 4), Twitches("sparrow-2", 462, 1266, -28, 5.3f), new("stall"),
            .. Sway("basket", 1.4f, (116, 102), (964, 102)),
            .. Sway("bloom", 2, (40, 1340), (98, 1340), (160, 1340), (206, 1340), (960, 1352), (1016, 1350), (1062, 1350)), new("table"),
        ],
        CreateExtras = () => [new HoveringButterfly(286, 1236, 50)],
        FlowerSet = "market",
        Animal = new("puppy"),
        RepeatLight = new("#7E76B6", "scenes/market#lamps"),
        Particles =
        [
            AmbientParticles.Pollen, AmbientParticles.Petals with { Pictures = ["effects/petal-honey", "effects/petal-rose"], PerSecond = 0.35f },
        ],
    };

    public static readonly Place Oasis = new("oasis")
    {
        DimmerTint = DimmerTint.Rose,
        Layers =
        [
            new("back"), Flows("caravan", 130, -36, 90, phase: 0.3f), .. Glints(6),
            new("lantern") { Pivot = new(94, 176), Angle = 1.6f }, .. Sway("tassel", 3, (180, 141), (360, 113), (720, 113), (900, 141)),
            .. Sway("grass", 2.4f, (198, 1426), (222, 1430), (1058, 1430)), .. Sway("bloom", 0.8f, (994, 1420), (1034, 1424)), new("front"),
        ],
        FlowerSet = "desert",
        Animal = new("fennec") { LeftEar = new(112, 118), RightEar = new(208, 118) },
        RepeatLight = PlaceLight.Moon with { Glow = "scenes/oasis#night" },
        Music = quietMusic,
        Particles = [AmbientParticles.Pollen, AmbientParticles.Seeds],
    };

    public static readonly Place Sunflowers = new("sunflowers")
    {
        Layers =
        [
            new("sky"), Drifts("cloud-1"), Drifts("cloud-2"), new("swallows") { Movement = new(18, -6), Period = 12 }, new("back"), new("front"),
            .. Sway("giant", 2, (26, 500), (1056, 450)), .. Sway("sunflower", 2, (94, 1440), (204, 1500), (994, 1430), (914, 1500)),
        ],
        CreateExtras = () => [new HoveringButterfly(330, 1250, 56), new HoveringButterfly(800, 1130, 44)],
        Animal = new("foal"),
        RepeatLight = new("#CBC5C2", "scenes/sunflowers#after-rain") { PopUpTone = null },
        Foreground = [new("grass")],
        Particles = [AmbientParticles.Pollen, AmbientParticles.Seeds],
    };

    /// <summary>The default places of the levels, in order.</summary>
    public static IReadOnlyList<Place> LevelPlaces { get; } =
    [
        Glade, Lavender, Pond, Market, Lighthouse, Orchard, Oasis, Alps, Waterfall, Autumn, Night, Sunflowers, Coral, Blossom, Snow,
    ];

    /// <summary>Returns the place with this name from <see cref="LevelPlaces"/>.</summary>
    public static Place Find(string name) => LevelPlaces.First(place => place.Name == name);

    /// <summary>Creates numbered parts, from 1, that sway about their roots, each at its own speed.</summary>
    internal static IEnumerable<PlaceLayer> Sway(string part, float degrees, params (float X, float Y)[] roots) => roots.Select((root, i) =>
        new PlaceLayer($"{part}-{i + 1}") { Pivot = new(root.X, root.Y), Angle = degrees, Period = 5 + i * 1.7f % 2, Phase = i * 0.37f % 1 });

    /// <summary>Creates this many moving glints, such as on water.</summary>
    internal static IEnumerable<PlaceLayer> Glints(int count) =>
        Enumerable.Range(0, count).Select(i => Flows($"glint-{i + 1}", 14, 0, 3 + i * 0.7f % 1.5f, i * 0.37f % 1));

    /// <summary>Creates a part that moves by this distance, then begins again.</summary>
    static PlaceLayer Flows(string part, float distanceX, float distanceY, float seconds, float phase = 0) =>
        new(part) { Movement = new(distanceX, distanceY), Motion = LayerMotion.Flows, Period = seconds, Phase = phase };

    /// <summary>Creates a part that turns quickly about this point and back, once in this many seconds.</summary>
    internal static PlaceLayer Twitches(string part, float x, float y, float degrees, float seconds) =>
        new(part) { Pivot = new(x, y), Angle = degrees, Motion = LayerMotion.Twitches, Period = seconds };

    /// <summary>Creates a cloud that drifts slowly to and fro.</summary>
    internal static PlaceLayer Drifts(string cloud) => new(cloud) { Movement = new(24, 0), Period = 80 };

    /// <summary>Creates smoke that rises from this point, such as the top of a chimney.</summary>
    internal static Box Smoke(float x, float y) => new("smoke")
    {
        Anchor = Anchor.TopLeft, Position = new(x, y), Children = [new Particles(AmbientParticles.Smoke) { PrewarmSeconds = 8 }],
    };
}
