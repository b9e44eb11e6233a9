using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Petals in all colours, or what else falls in the season, for moments of joy.</summary>
public static class Petals
{
    static readonly string[] kinds = ["effects/petal", "effects/petal-rose", "effects/petal-honey", "effects/petal-berry", "effects/petal-curled"];

    static readonly Emitter burst = new(kinds)
    {
        Burst = 60, Life = (3, 5), Distance = (0, 120), Angle = (190, 350), Speed = (600, 1700), Drag = 1.6f, Pull = new(0, 420), Sway = (20, 80),
        Size = (36, 84), Spin = (-160, 160), FadeOut = 0.25f,
    };

    /// <summary>From its place high on the canvas down to the foot of that.</summary>
    static readonly Emitter fall = burst with { Burst = 46, Pull = new(0, 700), Ground = (1310, 1500) };

    static readonly Emitter shower = fall with
    {
        Burst = 0,
        PerSecond = 9,
        Seconds = 6,
        Field = new(1200, 0),
        Distance = -440,
        Angle = 90,
        Speed = (200, 400),
    };

    static readonly Emitter rain = new(kinds)
    {
        PerSecond = 5, Life = (8, 10), Field = new(1300, 60), Angle = (80, 104), Speed = (210, 310), Sway = (40, 110),
        Size = (34, 74), Spin = (-90, 90), FadeOut = 0.1f,
    };

    /// <summary>They burst upward from its place and sail down.</summary>
    public static Particles Burst() => new(Worn(burst));

    /// <summary>They burst upward from its place, others follow from above, and all come to lie on the ground. It stands 380 below the middle of the
    /// upper edge.</summary>
    public static Particles Fall() => new(Worn(fall), Worn(shower));

    /// <summary>They fall through the whole canvas until it is stopped; it stands at the middle of the upper edge.</summary>
    public static Particles Rain() => new(Worn(rain)) { Lead = 2 };

    static Emitter Worn(Emitter usual) => usual with { Pictures = [.. kinds.Select(SeasonArt.Of)] };
}
