using System.Globalization;
using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Gathers the stars of one level. They count when they are earned; the number shown follows as they land.</summary>
public sealed class StarCounter : Image
{
    const float Rising = 0.2f, Flight = 0.65f;

    /// <summary>Seconds between two stars at least. They rise to places this far apart, five in a line, so that each is seen.</summary>
    const float LeastGap = 0.04f, Apart = 78;

    /// <summary>So many stars of a match are heard, however many come: soft sounds add up.</summary>
    const int MostNotes = 5;

    static readonly Template<Image> flyingStar = new("combo star", () => new("kit/star") { Size = new(72, 72), Anchor = Anchor.TopLeft });

    readonly Visual sky = new("Flying stars");
    readonly Label number;
    int landed;

    public StarCounter() : base("kit/star")
    {
        Size = new(116, 116);
        Children =
        [
            new PicturePart(26, 38, 76, 52) { Children = [number = new("0", Look.Title(Look.Honey, 40)) { Anchor = Anchor.Fill, Shrinks = true }] },
            sky,
        ];
    }

    public int StarCount { get; private set; }

    /// <summary>Back to none, also for those that are still in the air.</summary>
    public void ResetStar()
    {
        foreach (var flying in sky.Children.ToArray()) Pool.I.GiveBack(flying);
        Put(0);
    }

    /// <summary>Begins with so many.</summary>
    public void Put(int count)
    {
        StarCount = count;
        Show(count);
    }

    /// <summary>Stars rise from a point of the canvas and come in one after the other, closer together when there are many.</summary>
    /// <param name="after">Seconds until the first one is seen.</param>
    public void IncreaseStar(int count, Vector2 from, float after)
    {
        StarCount += count;
        var spread = 0.05f + 0.55f * MathF.Min(count / 9f, 1);
        var (notes, note) = (Math.Min(count, MostNotes), 0);
        for (var i = 0; i < count; i++)
        {
            // The notes are spread over all stars, and climb anew with each match.
            var isHeard = i * notes >= note * count;
            var aside = Apart * new Vector2(i * 2 % 5 - 2, -2 - i % 2);
            Fly(from, aside, after + i * MathF.Max(LeastGap, spread / (count + 1)), isHeard ? note++ : null);
        }
    }

    void Fly(Vector2 from, Vector2 aside, float delay, int? note)
    {
        var star = Pool.I.Take(flyingStar, sky);
        star.CanvasPosition = from;
        star.Scale = default;
        star.Alpha = 1;
        var to = CanvasPosition;
        // First to the side and up, then in a wide arc into the counter.
        var bow = new Vector2(float.Lerp(from.X, to.X, 0.85f), float.Lerp(from.Y, to.Y, 0.45f));
        star.Sequence()
            .Append(star.ScaleTo(0.95f, Rising).With(Ease.OutBack))
            .Join(star.FlyTo(from + aside, Rising))
            .Append(star.FlyAlong(Flight, bow, to).With(Ease.InSine))
            .Join(star.TurnBy(360, Flight))
            .Join(star.ScaleTo(0.6f, Flight).With(Ease.InQuad))
            .After(delay)
            .Then(() => Land(star, note));
    }

    void Land(Image star, int? note)
    {
        Pool.I.GiveBack(star);
        if (note is { } step) Sounds.I.Play("starLand", step: step);
        Show(landed + 1);
        this.Punch(0.2f, 0.15f, vibrato: 20);
        Sparkles.ThrowFew(this);
    }

    void Show(int count)
    {
        landed = count;
        number.Text = count.ToString(CultureInfo.InvariantCulture);
    }
}
