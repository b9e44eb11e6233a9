using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Something was won: a burst of petals, and then a rain of them through the whole canvas until it is taken away.</summary>
public class PetalFall : Box
{
    static readonly string[] petals = ["effects/petal-rose", "effects/petal-rose", "effects/petal-honey", "effects/petal-berry"];

    static readonly Spray burst = new(petals)
    {
        Burst = 26, Life = (2.5f, 4), Angle = (-165, -15), Speed = (700, 1700), Drag = 1.6f, Pull = new(0, 420), Sway = (30, 90),
        Size = (34, 66), Spin = (-220, 220),
    };

    static readonly Spray rain = new(petals)
    {
        PerSecond = 4, Life = (7, 9), Field = new(1300, 60), Distance = -1040, Angle = (80, 104), Speed = (230, 330), Sway = (40, 110),
        Size = (34, 74), Spin = (-90, 90), FadeOut = 0.1f,
    };

    public PetalFall() : base("petals")
    {
        Anchor = Anchor.Fill;
        Children = [new Particles(burst, rain)];
    }
}
