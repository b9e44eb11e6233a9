using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Particles for celebrations: petals, or pictures of the current season in their place.</summary>
public static class Confetti
{
    static readonly string[] pictures = ["effects/petal", "effects/petal-rose", "effects/petal-honey", "effects/petal-berry", "effects/petal-curled"];

    static readonly Emitter burst = new(pictures)
    {
        Burst = 60, Lifetime = (3, 5), Offset = (0, 120), Angle = (190, 350), Speed = (600, 1700), Drag = 1.6f, Acceleration = new(0, 420),
        Sway = (20, 80), Size = (36, 84), Spin = (-160, 160), FadeOut = 0.25f,
    };

    /// <summary>Like <see cref="burst"/>, but the petals come to rest near the lower edge of the canvas.</summary>
    static readonly Emitter fall = burst with { Burst = 46, Acceleration = new(0, 700), Ground = (1310, 1500) };

    /// <summary>Petals that fall from above for six seconds and come to rest near the lower edge of the canvas.</summary>
    static readonly Emitter shower = fall with
    {
        Burst = 0,
        PerSecond = 9,
        Seconds = 6,
        SpawnArea = new(1200, 0),
        Offset = -440,
        Angle = 90,
        Speed = (200, 400),
    };

    /// <summary>Petals that fall from above continuously, and fade instead of coming to rest.</summary>
    static readonly Emitter rain = new(pictures)
    {
        PerSecond = 5, Lifetime = (8, 10), SpawnArea = new(1300, 60), Angle = (80, 104), Speed = (210, 310), Sway = (40, 110),
        Size = (34, 74), Spin = (-90, 90), FadeOut = 0.1f,
    };

    /// <summary>Petals that burst upward and float down.</summary>
    public static Particles Burst() => new(WithSeasonPictures(burst));

    /// <summary>Petals that burst upward while others fall from above. Place the particles 380 units below the top of the canvas.</summary>
    public static Particles Fall() => new(WithSeasonPictures(fall), WithSeasonPictures(shower));

    /// <summary>Petals that fall from above continuously. Place the particles slightly above the canvas, in the middle.</summary>
    public static Particles Rain() => new(WithSeasonPictures(rain)) { PrewarmSeconds = 2 };

    static Emitter WithSeasonPictures(Emitter emitter) => emitter with { Pictures = [.. pictures.Select(SeasonArt.FindPicture)] };
}
