using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>What drifts through each scene: little, small and slow, so that it never draws the eye from the game.</summary>
static class Air
{
    static readonly Emitter pollen = new("effects/mote")
    {
        PerSecond = 2, Life = (6, 10), Field = new(1080, 1500), Angle = (-110, -40), Speed = (8, 24), Sway = (4, 14), Size = (10, 26), FadeIn = 0.3f,
    };

    /// <summary>Falls through the whole canvas from above its upper edge.</summary>
    static readonly Emitter fall = new("effects/petal-rose")
    {
        PerSecond = 0.7f, Life = (15, 19), Field = new(1300, 40), Distance = -1040, Angle = (84, 104), Speed = (120, 160), Sway = (25, 60),
        Size = (22, 40), Spin = (-40, 40), FadeOut = 0.1f,
    };

    static readonly Emitter glints = new("effects/sparkle")
    {
        PerSecond = 1.4f, Life = (0.8f, 1.4f), Size = (18, 38), Rotation = 0, FadeIn = 0.5f, GrowFrom = 0.4f, Blend = Blend.Add,
    };

    /// <summary>None for a scene that it does not know.</summary>
    public static Emitter[] Of(string scene) => scene switch
    {
        "garden" => [pollen, fall with { PerSecond = 0.25f }],
        "glade" => [pollen with { PerSecond = 3, Size = (12, 34) }, Leaves("effects/leaf") with { PerSecond = 0.2f }],
        "orchard" => [pollen, fall with { Pictures = ["effects/petal"], PerSecond = 0.5f }],
        "blossom" => [fall with { Pictures = ["effects/petal-rose", "effects/petal"], PerSecond = 1.2f }],
        "lavender" => [pollen with { PerSecond = 3 }, fall with { Pictures = ["effects/petal-berry"], PerSecond = 0.3f }],
        "pond" => [pollen, glints with { Field = new(900, 420) }],
        "waterfall" => [pollen with { Pictures = ["effects/bubble"], PerSecond = 1, Size = (10, 22) }, glints with { Field = new(420, 900) }],
        "autumn" => [Leaves("effects/leaf-autumn") with { PerSecond = 0.8f }],
        "snow" => [fall with { Pictures = ["effects/snow", "effects/snow", "effects/snowflake"], PerSecond = 4, Size = (10, 28), Sway = (10, 40) }],
        "night" => [Fireflies()],
        _ => [],
    };

    /// <summary>The lights of a scene that live: its sun, or its lanterns.</summary>
    public static IEnumerable<Glimmer> LightsOf(string scene) => scene switch
    {
        "garden" => [Sun(150, 310, 800)],
        "glade" => [Sun(540, 560, 900)],
        "orchard" => [Sun(420, 400, 800)],
        "lavender" => [Sun(500, 670, 620)],
        "autumn" => [Sun(520, 560, 900)],
        "pond" => [Sun(450, 320, 800)],
        "night" =>
        [
            Lantern(262, 228, 150), Lantern(130, 377, 220), Lantern(46, 596, 180), Lantern(830, 241, 150), Lantern(964, 396, 220),
            Lantern(1039, 626, 180), Lantern(231, 1266, 240), Lantern(864, 1275, 240), Lantern(715, 790, 150),
        ],
        _ => [],
    };

    public static IEnumerable<Visitor> VisitorsOf(string scene) => scene switch
    {
        "garden" => [new(264, 908, 62), new(800, 590, 46)],
        "lavender" => [new(329, 1220, 62), new(758, 1180, 48)],
        _ => [],
    };

    static Glimmer Sun(float x, float y, float size) => new(new(x, y), size, "#FFF0B8A0", pace: 0.7f);

    static Glimmer Lantern(float x, float y, float size) => new(new(x, y), size, "#FFC84A", pace: 2.3f);

    static Emitter Leaves(string picture) => fall with { Pictures = [picture], Size = (26, 46), Spin = (-60, 60), Speed = (100, 140) };

    static Emitter Fireflies() => new("effects/firefly")
    {
        PerSecond = 3.5f, Life = (3, 6), Field = new(1080, 1300), Speed = (10, 40), Sway = (10, 40), Size = (24, 52),
        FadeIn = 0.4f, Rotation = 0, Blend = Blend.Add,
    };
}
