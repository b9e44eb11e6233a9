using Trillium.Engine;
using static Trillium.Kit.Scenery;

namespace Trillium.Kit;

/// <summary>Background scenes for Christmas and Easter.</summary>
public static class SeasonScenery
{
    public static readonly Place WinterGarden = new("garden-winter")
    {
        DefaultPopUpTone = PopUpTones.Snow,
        Layers =
        [
            new("sky"), Drifts("cloud-1"), Drifts("cloud-2"), Drifts("cloud-3"), new("back"),
            .. Lamps(1, 2, 3), .. Lamps(4, 5, 6), new("star") { Motion = LayerMotion.Glows, Period = 5 },
        ],
        CreateExtras = () => [new FrontDoor("leaf-winter") { Position = new(480, 1003.4f) }, Smoke(692, 660)],
        Animal = new("penguin") { LeftEar = new(202, 196), RightEar = new(168, 34), Zoom = 0.42f, CheerAngles = new(112, -112) },
        AnimalPosition = new(606, 1284),
        // The flowers do not move in the frost.
        Foreground = [new("front"), new("flower-1"), new("flower-2")],
        Particles = [AmbientParticles.Snow with { PerSecond = 2.2f, Speed = (80, 115), Lifetime = (20, 25) }],
    };

    public static readonly Place EasterGarden = new("garden-easter")
    {
        DefaultPopUpTone = PopUpTones.Garden,
        Layers =
        [
            new("sky"), Drifts("cloud-1"), Drifts("cloud-2"), Drifts("cloud-3"), new("back"),
            .. Sway("flags", 1, (186, 790), (890, 790)), Ear(1, 504, -8), Ear(2, 576, 8), new("middle"), .. Glints(4),
        ],
        CreateExtras = () =>
            [new FrontDoor { Position = new(480, 1003.4f) }, new HoveringButterfly(264, 908, 62), new HoveringButterfly(800, 590, 46)],
        Animal = Rabbit with { Zoom = 0.46f },
        AnimalPosition = new(876, 1336),
        Foreground = [new("front"), .. Sway("flower", 1.2f, (70, 1660), (1012, 1650))],
        Particles = [AmbientParticles.Pollen, AmbientParticles.Petals with { PerSecond = 0.6f }],
    };

    /// <summary>Places of the levels during the Christmas season, in order. Each is used for <see cref="Places.LevelsPerPlace"/> levels.</summary>
    public static IReadOnlyList<Place> WinterLevelPlaces { get; } =
        [Snow, Snow with { Light = Snow.RepeatLight }, Snow with { Light = PlaceLight.Aurora }];

    public static IReadOnlyList<Place> EasterLevelPlaces { get; } =
    [
        Blossom with { CreateExtras = CreateHiddenEggs }, Scenery.Glade with { CreateExtras = CreateHiddenEggs },
    ];

    /// <summary>Creates Easter eggs that lie in the grass.</summary>
    static IEnumerable<Visual> CreateHiddenEggs() =>
    [
        Egg("sky", 96, 1384, -14), Egg("rose", 158, 1408, 10), Egg("honey", 396, 1398, -8), Egg("berry", 590, 1404, 12), Egg("leaf", 994, 1392, -10),
    ];

    static Image Egg(string color, float x, float y, float rotation) => new($"seasons/easter/egg-{color}")
    {
        Anchor = Anchor.TopLeft, Position = new(x, y), Size = new(56, 70), Rotation = rotation,
    };

    /// <summary>Creates a string of lamps that light up in groups, one after the other.</summary>
    static IEnumerable<PlaceLayer> Lamps(params int[] partNumbers) => partNumbers.Select((number, i) =>
        new PlaceLayer($"lamps-{number}") { Motion = LayerMotion.Glows, Period = 3.6f, Phase = (float)i / partNumbers.Length });

    /// <summary>Creates one of the two rabbit ears that the house has at Easter.</summary>
    static PlaceLayer Ear(int number, float x, float degrees) => Twitches($"ear-{number}", x, 710, degrees, 5 + number * 0.02f);
}
