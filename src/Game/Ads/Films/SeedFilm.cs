using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>The wind brings a seed, somebody waters it, and when the sun comes out it is a flower.</summary>
sealed class SeedFilm : Film
{
    const float Watering = 1.45f, Sprouting = 1.9f, Grown = 3, Sunrise = 2.8f;

    static readonly Color dawn = "#DCEBEA";

    static readonly Emitter water = new("effects/drop")
    {
        PerSecond = 30, Seconds = 0.8f, Life = 0.58f, Field = new(60, 20), Angle = (130, 150), Speed = (160, 260), Pull = new(0, 1500),
        Size = (24, 42), Rotation = 0, FadeOut = 0.1f,
    };

    /// <summary>The joints in the drawing of the plant.</summary>
    static readonly Vector2 foot = new(400, 932), leaves = new(400, 690), heart = new(400, 380);

    public SeedFilm(string scene = "glade") : base(scene,
        new Box("sun")
        {
            Position = new(-260, 300),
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
                Part("stem", foot), Part("mound", foot), Part("leaf-left", leaves), Part("leaf-right", leaves),
                Part("sepals", heart), Part("petal-1", heart), Part("petal-2", heart), Part("petal-3", heart), Part("heart", heart),
            ],
        },
        Thing("seed", "effects/seed", 0, 1270, 130),
        Thing("can", "films/watering-can", 280, 930, 380),
        new Box("butterfly") { Position = new(190, 560), Size = new(190, 190), Children = [new Butterfly()] })
        => Acts = [Growing()];

    protected override void OnCreate()
    {
        Scope.After(Watering, () => Add(new Particles(water) { X = 110 }));
        Light = dawn;
        this.LightTo(Color.White, 1.2f).After(Sunrise);
    }

    static Image Part(string name, Vector2 joint)
    {
        var pivot = joint / new Vector2(800, 1000);
        return new($"films/trillium#{name}") { Name = name, Anchor = Anchor.At(pivot.X, pivot.Y), Pivot = pivot };
    }

    static Act Growing()
    {
        var act = new Act("film", Length)
            .Fade("sun", (0, 0.2f), (Sunrise, 0.3f), (4, 0.7f)).Turn("sun", (0, 0), (Length, 14, Ease.Linear))

            .Move("seed", (0, -620, -1100), (0.5f, -200, -700), (0.9f, -250, -330), (1.3f, 0, 0))
            .Turn("seed", (0, 40), (0.5f, -25), (0.9f, 25), (1.3f, 0))
            .Fade("seed", (1.3f, 1), (1.6f, 0)).Scale("seed", (1.3f, 1), (1.6f, 0.3f))

            .Move("can", (0.8f, 700, -200), (1.3f, 0, 0, Ease.OutQuad), (2.3f, 0, 0), (2.9f, 700, -300, Ease.InQuad))
            .Turn("can", (1.1f, 0), (1.45f, -38), (2.25f, -38), (2.6f, 0))

            .Scale("stem", (Sprouting, 1, 0), (Grown, 1, 1, Ease.OutBack))
            .Scale("leaf-left", (2.1f, 0), (3, 1, Ease.OutBack)).Turn("leaf-left", (2.1f, 60), (3, 0))
            .Scale("leaf-right", (2.2f, 0), (3.1f, 1, Ease.OutBack)).Turn("leaf-right", (2.2f, -60), (3.1f, 0))
            .Scale("sepals", (Sprouting, 0), (2.4f, 0.45f), (3, 0.45f), (3.4f, 1, Ease.OutBack))
            .Scale("petal-1", (3.1f, 0), (3.7f, 1, Ease.OutBack)).Turn("petal-1", (3.1f, -70), (3.8f, 0))
            .Scale("petal-2", (3.3f, 0), (3.9f, 1, Ease.OutBack)).Turn("petal-2", (3.3f, -70), (4, 0))
            .Scale("petal-3", (3.5f, 0), (4.1f, 1, Ease.OutBack)).Turn("petal-3", (3.5f, -70), (4.2f, 0))
            .Scale("heart", (3.8f, 0), (4.3f, 1, Ease.OutBack))

            .Move("butterfly", (3.6f, 700, -300), (4.2f, 180, 60), (4.6f, 60, -80), (5, 0, 0))
            .Turn("butterfly", (3.6f, -50), (4.4f, -20), (5, 18));

        // What sits on the stem rises with it.
        foreach (var (part, joint) in new[] { ("leaf-left", leaves), ("leaf-right", leaves), ("sepals", heart) })
            act.Move(part, (Sprouting, 0, foot.Y - joint.Y), (Grown, 0, 0, Ease.OutBack));
        return act;
    }
}
