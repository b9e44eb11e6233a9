using Trillium.Engine;

namespace Trillium.Ads;

/// <summary>A film in which it rains on a pond while a frog waits under a leaf. Then a rainbow appears, and ducks arrive.</summary>
sealed class ShowerFilm : Film
{
    const float RainEndsAt = 2;
    static readonly Color rainLight = "#8FA6BE";

    static readonly Emitter rain = new("effects/drop")
    {
        PerSecond = 130, Seconds = RainEndsAt + 1, Lifetime = 1.3f, SpawnArea = new(1300, 40), Angle = (96, 98), Speed = (1500, 1900),
        Size = (20, 34), Rotation = 7, FadeOut = 0.2f, Tints = ["#FFFFFFB0"],
    };

    /// <summary>Final positions and widths of the ducks, water lilies and rings on the water. The first duck is the mother.</summary>
    static readonly (float X, float Y, float Width)[] ducks = [(-190, 1130, 230), (30, 1120, 170), (190, 1126, 160), (345, 1118, 165)],
        lilies = [(-330, 1270, 170), (60, 1290, 200), (250, 950, 100)],
        rings = [(-300, 1000, 200), (120, 1120, 230), (-80, 1240, 240), (300, 1010, 200), (-200, 900, 160), (40, 960, 190)];

    public ShowerFilm() : base("pond", [
        CreateImage("rainbow", "films/rainbow", 0, 650, 760),
        .. rings.Select(CreateRing),
        .. ducks.Select(CreateDuck),
        .. lilies.Select((lily, i) => CreateImage($"lily {i}", "tiles/02-pond/water-lily", lily.X, lily.Y, lily.Width)),
        CreateImage("frog", "films/frog", 0, 1560, 400),
    ]) => Animations = [CreateClip()];

    protected override void OnCreate()
    {
        Add(new Particles(rain) { Y = -1000, PrewarmSeconds = 1 });
        Light = rainLight;
        this.LightTo(Color.White, 1).After(RainEndsAt);
    }

    static Box CreateDuck((float X, float Y, float Width) duck, int i) => new($"duck {i}")
    {
        Position = new(duck.X, duck.Y),
        Children =
        [
            new Image("effects/ring") { Y = duck.Width * 0.37f, Size = new(duck.Width * 1.1f, duck.Width * 0.3f) },
            new Image("tiles/02-pond/duckling#duck") { Size = new(duck.Width, duck.Width) },
        ],
    };

    static Image CreateRing((float X, float Y, float Width) ring, int i) => new("effects/ring")
    {
        Name = $"ring {i}", Position = new(ring.X, ring.Y), Size = new(ring.Width, ring.Width / 3),
    };

    static AnimationClip CreateClip()
    {
        var clip = new AnimationClip("film", Length).Fade("rainbow", (2.4f, 0), (3.8f, 1))
            .Turn("frog", (0, -1.5f), (1.25f, 1.5f), (2.5f, -1.5f), (3.75f, 1.5f), (Length, -1.5f));
        for (var i = 0; i < rings.Length; i++)
        {
            var start = 0.25f * i;
            clip.Scale($"ring {i}", (start, 0), (start + 0.9f, 1, Ease.OutQuad))
                .Fade($"ring {i}", (start, 0), (start + 0.1f, 0.8f), (start + 0.9f, 0));
        }
        for (var i = 0; i < lilies.Length; i++) clip.Scale($"lily {i}", (2.6f + 0.3f * i, 0), (3.2f + 0.3f * i, 1, Ease.OutBack));
        for (var i = 0; i < ducks.Length; i++)
        {
            var start = 2.3f + 0.15f * i;
            clip.Move($"duck {i}", (start, 900, 0), (start + 2.2f, 0, 0, Ease.OutQuad))
                .Turn($"duck {i}", (start, 4), (start + 0.4f, -4), (start + 0.8f, 4), (start + 1.2f, -4), (start + 1.6f, 3), (start + 2.2f, 0));
        }
        return clip;
    }
}
