using System.Numerics;
using Trillium.Engine;

namespace Trillium.Ads;

/// <summary>At night the fireflies come together, and what they draw with their lights is a flower.</summary>
sealed class FireflyFilm : Film
{
    const int Petals = 3, LightsOfPetal = 15, Lights = Petals * LightsOfPetal;
    const float Gathered = 3.4f;
    static readonly Vector2 middle = new(0, 830);

    /// <summary>From the tip of a petal down its side.</summary>
    static readonly Vector2[] edge =
        [new(0, -372), new(38, -327), new(87, -296), new(138, -268), new(173, -222), new(182, -165), new(168, -108), new(137, -60)];

    public FireflyFilm() : base("night", [
        new Image("effects/glow") { Name = "shine", Position = middle, Size = new(1500, 1500), Tint = "#DDF08A", Blend = Blend.Add },
        new Box("dance") { Position = middle, Children = [Flower(), .. Enumerable.Range(0, Lights).Select(Firefly)] },
    ]) => Acts = [Dance()];

    static Image Flower() => new("films/blossom") { Name = "flower", Size = new(774, 774), Tint = "#FFFBE6" };

    static Image Firefly(int i) => new("effects/firefly") { Name = $"light {i}", Size = new(66, 66), Position = PlaceOf(i), Blend = Blend.Add };

    /// <summary>Its place on the outline of one of the petals, which stand around the middle and leave that free.</summary>
    static Vector2 PlaceOf(int i)
    {
        var step = i % LightsOfPetal - LightsOfPetal / 2;
        return Vector2.Transform(edge[Math.Abs(step)] * new Vector2(Math.Sign(step), 1),
            Matrix3x2.CreateRotation(i / LightsOfPetal * MathF.Tau / Petals));
    }

    static Act Dance()
    {
        var act = new Act("film", Length)
            .Fade("shine", (Gathered, 0), (4.1f, 0.5f))
            .Fade("flower", (Gathered, 0), (4.3f, 0.95f)).Scale("flower", (Gathered, 0.8f), (4.3f, 1, Ease.OutBack))
            .Turn("dance", (0, -50), (Gathered, 0)).Scale("dance", (Gathered, 1), (3.7f, 1.08f), (4.2f, 1));
        var random = new Random(3);
        for (var i = 0; i < Lights; i++)
        {
            var start = random.NextSingle() * 1.2f;
            act.Fade($"light {i}", (start, 0), (start + 0.5f, 1), (start + 0.9f, 0.4f), (start + 1.3f, 1))
                .Move($"light {i}", Far(start, 900), Far(start + 1, 420), (Gathered - 0.6f + 0.5f * i / Lights, 0, 0));
        }
        return act;

        Moment Far(float time, float way) => (time, (random.NextSingle() - 0.5f) * 2 * way, (random.NextSingle() - 0.5f) * 2 * way);
    }
}
