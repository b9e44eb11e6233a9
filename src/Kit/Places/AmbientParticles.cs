using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Particles for the background scenes: few, small and slow, so that they do not distract from the game.</summary>
static class AmbientParticles
{
    public static readonly Emitter Pollen = new("effects/mote")
    {
        PerSecond = 2, Lifetime = (6, 10), SpawnArea = new(1080, 1500), Angle = (-110, -40), Speed = (8, 24), Sway = (4, 14),
        Size = (10, 26), FadeIn = 0.3f,
    };

    public static readonly Emitter Seeds = Pollen with
    {
        Pictures = ["effects/seed"],
        PerSecond = 0.3f,
        Angle = (-60, 0),
        Speed = (12, 30),
        Size = (28, 44),
        Rotation = (-20, 20),
    };

    /// <summary>Petals that fall from above the canvas.</summary>
    public static readonly Emitter Petals = new("effects/petal-rose")
    {
        PerSecond = 0.7f, Lifetime = (15, 19), SpawnArea = new(1300, 40), Offset = -1040, Angle = (84, 104), Speed = (120, 160), Sway = (25, 60),
        Size = (22, 40), Spin = (-40, 40), FadeOut = 0.1f,
    };

    public static readonly Emitter Leaves = Petals with
    {
        Pictures = ["effects/leaf"],
        PerSecond = 0.2f,
        Size = (26, 46),
        Spin = (-60, 60),
        Speed = (100, 140),
    };

    public static readonly Emitter Snow = Petals with
    {
        Pictures = ["effects/snow", "effects/snow", "effects/snowflake"],
        PerSecond = 4,
        Size = (10, 28),
        Sway = (10, 40),
    };

    /// <summary>Bubbles that rise from below the canvas.</summary>
    public static readonly Emitter Bubbles = Petals with
    {
        Pictures = ["effects/bubble"],
        PerSecond = 0.8f,
        Lifetime = (11, 13),
        Angle = (-94, -86),
        Speed = (150, 190),
        Size = (14, 36),
        Rotation = 0,
        Spin = 0,
    };

    public static readonly Emitter Fireflies = new("effects/firefly")
    {
        PerSecond = 3.5f, Lifetime = (3, 6), SpawnArea = new(1080, 1300), Speed = (10, 40), Sway = (10, 40), Size = (24, 52),
        FadeIn = 0.4f, Rotation = 0, Blend = Blend.Add,
    };

    /// <summary>Smoke that rises from a chimney. Place the particles at the chimney's top.</summary>
    public static readonly Emitter Smoke = new("effects/smoke")
    {
        PerSecond = 0.5f, Lifetime = (6, 7), Angle = (-84, -66), Speed = (22, 30), Sway = (3, 8), Size = (76, 96), StartScale = 0.3f, EndScale = 1.3f,
        Spin = (-8, 8), FadeIn = 0.25f, FadeOut = 0.6f,
    };
}
