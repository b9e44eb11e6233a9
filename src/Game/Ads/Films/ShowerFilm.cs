using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>A summer shower passes over the pond. Then there is a rainbow, and the ducklings go for a swim.</summary>
sealed class ShowerFilm : Film
{
    const float Clearing = 2;
    static readonly Color rainLight = "#8FA6BE";

    static readonly Spray rain = new("effects/drop")
    {
        PerSecond = 130, Seconds = Clearing + 1, Life = 1.3f, Field = new(1300, 40), Angle = (96, 98), Speed = (1500, 1900), Size = (20, 34), Rotation = 7,
        FadeOut = 0.2f, Tints = ["#FFFFFFB0"],
    };

    static readonly (float X, float Y, float Width, float Start)[] ducklings = [(-190, 1130, 230, 2.3f), (30, 1120, 170, 2.5f), (190, 1126, 160, 2.62f), (345, 1118, 165, 2.75f)];
    static readonly (float X, float Y, float Width)[] lilies = [(-330, 1270, 170), (60, 1290, 200), (-120, 1010, 110)];
    static readonly (float X, float Y)[] rings = [(-300, 1000), (120, 1120), (-80, 1240), (300, 1010), (-200, 900), (40, 960)];

    public ShowerFilm() : base("pond", [
        Thing("rainbow", "films/rainbow", 760),
        .. rings.Select((ring, i) => new Image("effects/ring") { Name = $"ring {i}", Position = new(ring.X, ring.Y), Size = new(220, 80) }),
        .. ducklings.Select((duckling, i) => Set(Thing($"duckling {i}", "tiles/02-pond/duckling", duckling.Width), duckling.X, duckling.Y)),
        .. lilies.Select((lily, i) => Set(Thing($"lily {i}", "tiles/02-pond/water-lily", lily.Width), lily.X, lily.Y)),
    ]) => Acts = [Passing()];

    protected override void OnCreate()
    {
        Add(new Particles(rain) { Y = -1000, Lead = 1 });
        Light = rainLight;
        this.LightTo(Color.White, 1).After(Clearing);
    }

    static Image Set(Image thing, float x, float y)
    {
        thing.Position = new(x, y);
        return thing;
    }

    static Act Passing()
    {
        var act = new Act("film", Length).Move("rainbow", (0, 0, 650)).Fade("rainbow", (2.4f, 0), (3.8f, 1));
        for (var i = 0; i < rings.Length; i++)
        {
            var start = 0.25f * i;
            act.Scale($"ring {i}", (start, 0), (start + 0.9f, 1, Ease.OutQuad)).Fade($"ring {i}", (start, 0), (start + 0.1f, 0.8f), (start + 0.9f, 0));
        }
        for (var i = 0; i < lilies.Length; i++) act.Scale($"lily {i}", (2.6f + 0.3f * i, 0), (3.2f + 0.3f * i, 1, Ease.OutBack));
        for (var i = 0; i < ducklings.Length; i++)
        {
            var start = ducklings[i].Start;
            act.Move($"duckling {i}", (start, 900, 0), (start + 2.2f, 0, 0, Ease.OutQuad))
                .Turn($"duckling {i}", (start, 4), (start + 0.4f, -4), (start + 0.8f, 4), (start + 1.2f, -4), (start + 1.6f, 3), (start + 2.2f, 0));
        }
        return act;
    }
}
