using System.Numerics;
using Trillium.Engine;

namespace Trillium.Ads;

/// <summary>Fireflies gather at night and form a flower with their lights.</summary>
sealed class FireflyFilm : Film
{
    const int Petals = 3, LightsPerPetal = 15, Lights = Petals * LightsPerPetal;
    const float GatheredAt = 3.4f;
    static readonly Vector2 middle = new(0, 830);

    /// <summary>Outline of half a petal, from its tip down.</summary>
    static readonly Vector2[] petalOutline =
        [new(0, -372), new(38, -327), new(87, -296), new(138, -268), new(173, -222), new(182, -165), new(168, -108), new(137, -60)];

    public FireflyFilm() : base("night", [
        new Image("effects/glow") { Name = "shine", Position = middle, Size = new(1500, 1500), Tint = "#DDF08A", Blend = Blend.Add },
        new Box("dance") { Position = middle, Children = [CreateFlower(), .. Enumerable.Range(0, Lights).Select(CreateFirefly)] },
    ]) => Animations = [CreateClip()];

    static Image CreateFlower() => new("films/blossom") { Name = "flower", Size = new(774, 774), Tint = "#FFFBE6" };

    static Image CreateFirefly(int i) =>
        new("effects/firefly") { Name = $"light {i}", Size = new(66, 66), Position = GetPosition(i), Blend = Blend.Add };

    /// <summary>Returns a firefly's position on the outline of a petal. The petals leave the middle free.</summary>
    static Vector2 GetPosition(int i)
    {
        var step = i % LightsPerPetal - LightsPerPetal / 2;
        return Vector2.Transform(petalOutline[Math.Abs(step)] * new Vector2(Math.Sign(step), 1),
            Matrix3x2.CreateRotation(i / LightsPerPetal * MathF.Tau / Petals));
    }

    static AnimationClip CreateClip()
    {
        var clip = new AnimationClip("film", Length)
            .Fade("shine", (GatheredAt, 0), (4.1f, 0.5f))
            .Fade("flower", (GatheredAt, 0), (4.3f, 0.95f)).Scale("flower", (GatheredAt, 0.8f), (4.3f, 1, Ease.OutBack))
            .Turn("dance", (0, -50), (GatheredAt, 0)).Scale("dance", (GatheredAt, 1), (3.7f, 1.08f), (4.2f, 1));
        var random = new Random(3);
        for (var i = 0; i < Lights; i++)
        {
            var start = random.NextSingle() * 1.2f;
            clip.Fade($"light {i}", (start, 0), (start + 0.5f, 1), (start + 0.9f, 0.4f), (start + 1.3f, 1))
                .Move($"light {i}", CreateRandomKeyframe(start, 900), CreateRandomKeyframe(start + 1, 420),
                    (GatheredAt - 0.6f + 0.5f * i / Lights, 0, 0));
        }
        return clip;

        Keyframe CreateRandomKeyframe(float time, float distance) =>
            (time, (random.NextSingle() - 0.5f) * 2 * distance, (random.NextSingle() - 0.5f) * 2 * distance);
    }
}
