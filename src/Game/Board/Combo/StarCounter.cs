using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Counts the stars earned in one level. <see cref="StarCount"/> rises at once, the number on the screen when the stars land.</summary>
public sealed class StarCounter : Image
{
    const float RiseTime = 0.2f, FlightTime = 0.65f;

    /// <summary>Minimum seconds between two stars, and the distance between them before they fly to the counter.</summary>
    const float MinInterval = 0.04f, Spacing = 78;

    /// <summary>Maximum number of sounds per match: many soft sounds add up to a loud one.</summary>
    const int MaxSounds = 5;

    static readonly Template<Image> flyingStar = new("combo star", () => new("kit/star") { Size = new(72, 72), Anchor = Anchor.TopLeft });

    readonly Visual flyingStars = new("Flying stars");
    readonly Label label;
    int landedCount;

    public StarCounter() : base("kit/star")
    {
        Size = new(116, 116);
        Children =
        [
            new PicturePart(26, 38, 76, 52)
            {
                Children = [label = new("0", Look.Title(Look.Honey, 40)) { Anchor = Anchor.Fill, ShrinksToFit = true }],
            },
            flyingStars,
        ];
    }

    public int StarCount { get; private set; }

    /// <summary>Resets the counter and removes stars that are still flying.</summary>
    public void ResetStar()
    {
        foreach (var flying in flyingStars.Children.ToArray()) Pool.I.Return(flying);
        SetStars(0);
    }

    public void SetStars(int count)
    {
        StarCount = count;
        Show(count);
    }

    /// <summary>Adds stars, which fly in from a point on the canvas one after the other.</summary>
    /// <param name="delay">Seconds until the first star appears.</param>
    public void IncreaseStar(int count, Vector2 from, float delay)
    {
        StarCount += count;
        var duration = 0.05f + 0.55f * MathF.Min(count / 9f, 1);
        var (soundCount, nextPitch) = (Math.Min(count, MaxSounds), 0);
        for (var i = 0; i < count; i++)
        {
            // Spread the sounds evenly over the stars.
            var hasSound = i * soundCount >= nextPitch * count;
            var offset = Spacing * new Vector2(i * 2 % 5 - 2, -2 - i % 2);
            Fly(from, offset, delay + i * MathF.Max(MinInterval, duration / (count + 1)), hasSound ? nextPitch++ : null);
        }
    }

    void Fly(Vector2 from, Vector2 offset, float delay, int? pitch)
    {
        var star = Pool.I.Take(flyingStar, flyingStars);
        star.CanvasPosition = from;
        star.Scale = default;
        star.Alpha = 1;
        var to = CanvasPosition;
        var waypoint = new Vector2(float.Lerp(from.X, to.X, 0.85f), float.Lerp(from.Y, to.Y, 0.45f));
        star.Sequence()
            .Append(star.ScaleTo(0.95f, RiseTime).With(Ease.OutBack))
            .Join(star.FlyTo(from + offset, RiseTime))
            .Append(star.FlyAlong(FlightTime, waypoint, to).With(Ease.InSine))
            .Join(star.TurnBy(360, FlightTime))
            .Join(star.ScaleTo(0.6f, FlightTime).With(Ease.InQuad))
            .After(delay)
            .Then(() => Land(star, pitch));
    }

    void Land(Image star, int? pitch)
    {
        Pool.I.Return(star);
        if (pitch is { } step) Sounds.I.Play("starLand", step: step);
        Show(landedCount + 1);
        this.Punch(0.2f, 0.15f, strokesPerSecond: 20);
        Sparkles.EmitFew(this);
    }

    void Show(int count)
    {
        landedCount = count;
        label.Text = NumberLabel.GroupThousands(count);
    }
}
