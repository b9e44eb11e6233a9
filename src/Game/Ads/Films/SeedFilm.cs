using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>A film in which the wind brings a seed, which is watered and grows into a flower.</summary>
sealed class SeedFilm : Film
{
    const float WateringAt = 1.45f, SproutingAt = 1.9f, GrownAt = 3, SunriseAt = 2.8f;

    static readonly Color dawnLight = "#DCEBEA";

    static readonly Emitter water = new("effects/drop")
    {
        PerSecond = 30, Seconds = 0.8f, Lifetime = 0.58f, SpawnArea = new(60, 20), Angle = (130, 150), Speed = (160, 260),
        Acceleration = new(0, 1500), Size = (24, 42), Rotation = 0, FadeOut = 0.1f,
    };

    /// <summary>Points around which the parts of the plant turn and grow, in units of its drawing.</summary>
    static readonly Vector2 foot = new(400, 932), leaf = new(400, 690), flower = new(400, 380);

    public SeedFilm(string scene = "glade") : base(scene,
        new Box("sun")
        {
            Position = new(-260, 300), ExceedsCanvas = true,
            Children =
            [
                new Image("effects/rays") { Anchor = Anchor.Center, Size = new(2400, 2400), Tint = "#FFF4C0" },
                new Image("effects/glow") { Anchor = Anchor.Center, Size = new(1100, 1100), Tint = "#FFF6C8" },
            ],
        },
        new Box("plant")
        {
            Y = 850, Size = new(800, 1000),
            Children =
            [
                CreatePart("stem", foot), CreatePart("mound", foot), CreatePart("leaf-left", leaf), CreatePart("leaf-right", leaf),
                CreatePart("sepals", flower), CreatePart("petal-1", flower), CreatePart("petal-2", flower), CreatePart("petal-3", flower),
                CreatePart("heart", flower),
            ],
        },
        CreateImage("seed", "effects/seed", 0, 1270, 130),
        new Box("can") { Position = new(280, 930), ExceedsCanvas = true, Children = [CreateImage("watering-can", "films/watering-can", 0, 0, 380)] },
        new Box("butterfly") { Position = new(190, 560), Size = new(190, 190), ExceedsCanvas = true, Children = [new Butterfly()] })
        => Animations = [CreateClip()];

    protected override void OnCreate()
    {
        Scope.After(WateringAt, () => Add(new Particles(water) { X = 110 }));
        Light = dawnLight;
        this.LightTo(Color.White, 1.2f).After(SunriseAt);
    }

    static Image CreatePart(string name, Vector2 joint)
    {
        var pivot = joint / new Vector2(800, 1000);
        return new($"films/trillium#{name}") { Name = name, Anchor = Anchor.At(pivot.X, pivot.Y), Pivot = pivot };
    }

    static AnimationClip CreateClip()
    {
        var clip = new AnimationClip("film", Length)
            .Fade("sun", (0, 0.2f), (SunriseAt, 0.3f), (4, 0.7f)).Turn("sun", (0, 0), (Length, 14, Ease.Linear))

            .Move("seed", (0, -620, -1100), (0.5f, -200, -700), (0.9f, -250, -330), (1.3f, 0, 0))
            .Turn("seed", (0, 40), (0.5f, -25), (0.9f, 25), (1.3f, 0))
            .Fade("seed", (1.3f, 1), (1.6f, 0)).Scale("seed", (1.3f, 1), (1.6f, 0.3f))

            .Move("can", (0.8f, 700, -200), (1.3f, 0, 0, Ease.OutQuad), (2.3f, 0, 0), (2.9f, 700, -300, Ease.InQuad))
            .Turn("can", (1.1f, 0), (1.45f, -38), (2.25f, -38), (2.6f, 0))
            .Fade("can", (0.8f, 0), (0.95f, 1), (2.7f, 1), (2.9f, 0))

            .Scale("stem", (SproutingAt, 1, 0), (GrownAt, 1, 1, Ease.OutBack))
            .Scale("leaf-left", (2.1f, 0), (3, 1, Ease.OutBack)).Turn("leaf-left", (2.1f, 60), (3, 0))
            .Scale("leaf-right", (2.2f, 0), (3.1f, 1, Ease.OutBack)).Turn("leaf-right", (2.2f, -60), (3.1f, 0))
            .Scale("sepals", (SproutingAt, 0), (2.4f, 0.45f), (3, 0.45f), (3.4f, 1, Ease.OutBack))
            .Scale("petal-1", (3.1f, 0), (3.7f, 1, Ease.OutBack)).Turn("petal-1", (3.1f, -70), (3.8f, 0))
            .Scale("petal-2", (3.3f, 0), (3.9f, 1, Ease.OutBack)).Turn("petal-2", (3.3f, -70), (4, 0))
            .Scale("petal-3", (3.5f, 0), (4.1f, 1, Ease.OutBack)).Turn("petal-3", (3.5f, -70), (4.2f, 0))
            .Scale("heart", (3.8f, 0), (4.3f, 1, Ease.OutBack))

            .Move("butterfly", (3.6f, 700, -300), (4.2f, 180, 60), (4.6f, 60, -80), (5, 0, 0))
            .Turn("butterfly", (3.6f, -50), (4.4f, -20), (5, 18)).Fade("butterfly", (3.6f, 0), (3.8f, 1));

        // Leaves and flower move up with the growing stem.
        foreach (var (part, joint) in new[] { ("leaf-left", leaf), ("leaf-right", leaf), ("sepals", flower) })
            clip.Move(part, (SproutingAt, 0, foot.Y - joint.Y), (GrownAt, 0, 0, Ease.OutBack));
        return clip;
    }
}
