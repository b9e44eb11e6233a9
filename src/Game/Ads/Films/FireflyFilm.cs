using System.Numerics;
using Trillium.Engine;

namespace Trillium.Ads;

/// <summary>A film in which fireflies gather at night and form a flower with their lights.</summary>
sealed class FireflyFilm : Film
{
    const int PetalCount = 3, LightsPerPetal = 15, LightCount = PetalCount * LightsPerPetal;
    const float GatheredAt = 3.4f;
    static readonly Vector2 middle = new(0, 830);

    /// <summary>Points on the outline of half a petal, from its tip to its base. The other half is symmetrical.</summary>
    static readonly Vector2[] petalOutline =
        [new(0, -372), new(38, -327), new(87, -296), new(138, -268), new(173, -222), new(182, -165), new(168, -108), new(137, -60)];

    public FireflyFilm() : base("night", [
        new Image("effects/glow") { Name = "shine", Position = middle, Size = new(1500, 1500), Tint = "#DDF08A", Blend = Blend.Add },
        new Box("dance") { Position = middle, Children = [CreateFlower(), .. Enumerable.Range(0, LightCount).Select(CreateFirefly)] },
    ]) => Animations = [CreateClip()];

    static Image CreateFlower() => new("films/blossom") { Name = "flower", Size = new(774, 774), Tint = "#FFFBE6" };

    static Image CreateFirefly(int i) =>
        new("effects/firefly") { Name = $"light {i}", Size = new(66, 66), Position = GetPosition(i), Blend = Blend.Add };

    /// <summary>Returns a firefly's position in the finished flower, on the outline of a petal.</summary>
    static Vector2 GetPosition(int i)
    {
        var offsetFromTip = i % LightsPerPetal - LightsPerPetal / 2;
        return Vector2.Transform(petalOutline[Math.Abs(offsetFromTip)] * new Vector2(Math.Sign(offsetFromTip), 1),
            Matrix3x2.CreateRotation(i / LightsPerPetal * MathF.Tau / PetalCount));
    }

    static AnimationClip CreateClip()
    {
        var clip = new AnimationClip("film", Length)
            .Fade("shine", (GatheredAt, 0), (4.1f, 0.5f))
            .Fade("flower", (GatheredAt, 0), (4.3f, 0.95f)).Scale("flower", (GatheredAt, 0.8f), (4.3f, 1, Ease.OutBack))
            .Turn("dance", (0, -50), (GatheredAt, 0)).Scale("dance", (GatheredAt, 1), (3.7f, 1.08f), (4.2f, 1));
        var random = new Random(3);
        for (var i = 0; i < LightCount; i++)
        {
            var start = random.NextSingle() * 1.2f;
            clip.Fade($"light {i}", (start, 0), (start + 0.5f, 1), (start + 0.9f, 0.4f), (start + 1.3f, 1))
                .Move($"light {i}", CreateRandomKeyframe(start, 900), CreateRandomKeyframe(start + 1, 420),
                    (GatheredAt - 0.6f + 0.5f * i / LightCount, 0, 0));
        }
        return clip;

        Keyframe CreateRandomKeyframe(float time, float maxDistance) =>
            (time, (random.NextSingle() - 0.5f) * 2 * maxDistance, (random.NextSingle() - 0.5f) * 2 * maxDistance);
    }
}
