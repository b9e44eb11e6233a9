using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The animated icon of a booster while it is being used.</summary>
public sealed class FlyingBooster : Image
{
    static readonly Template<Particles> trail = new("Booster trail", () => new Particles(
        new Emitter("effects/sparkle", "effects/glint")
        {
            PerSecond = 90, Lifetime = (0.3f, 0.6f), Offset = (0, 60), Speed = (10, 60), Acceleration = new(0, 160),
            Size = (18, 46), EndScale = 0, Spin = (-200, 200), Tints = ["#FFF6C8", "#FFE08A", "#FFFFFF"],
        }));

    static readonly Template<Particles> attraction = new("Magnet", () => new Particles(
        new Emitter("effects/glint", "effects/sparkle")
        {
            PerSecond = 60, Lifetime = 0.4f, Offset = (130, 170), Angle = (-160, -20), Speed = (-380, -260), Size = (20, 44), FadeIn = 0.4f,
            Tints = ["#FFFFFF", "#FFC2CF", "#E6F8FA"],
        }));

    public FlyingBooster(string picture, Image buttonIcon) : base(picture)
    {
        Anchor = Anchor.TopLeft;
        Size = Picture.GetSizeWithin(buttonIcon.Width);
        Position = buttonIcon.CanvasPosition;
    }

    /// <summary>Flies in an arc to a point on the canvas, and changes its size on the way.</summary>
    public Tween Fly(Vector2 to, float scaleSeconds, float zoom, float zoomAtEnd)
    {
        const float arcHeight = 250;
        Pool.I.Take(trail, Parent!).Follow(this);
        BringToFront();
        return this.Sequence()
            .Append(this.FlyAlong(scaleSeconds + 0.3f, Vector2.Lerp(Position, to, 0.66f) - new Vector2(0, arcHeight), to).With(Ease.InOutSine))
            .Insert(0.1f, this.ScaleTo(zoom, scaleSeconds + 0.1f))
            .Insert(scaleSeconds + 0.15f, this.ScaleTo(zoomAtEnd, scaleSeconds));
    }

    /// <summary>Flies to a point and vanishes there. Uses the booster shortly before the icon arrives.</summary>
    public IEnumerator<Wait> FlyAndUse(Vector2 target, Func<bool> tryUse)
    {
        var flight = Fly(target, 0.2f, zoom: 1.7f, zoomAtEnd: 0);
        yield return Wait.Seconds(0.4f);
        tryUse();
        yield return flight;
    }

    /// <summary>Uses the magnet, whose icon stays near its button.</summary>
    public IEnumerator<Wait> UseMagnet(Func<bool> tryUse)
    {
        tryUse();
        const float polesUpAngle = 142, trembleAngle = 7, rise = 80, seconds = 0.25f;
        Pool.I.Take(attraction, Parent!).Follow(this, new(0, -110));
        BringToFront();
        yield return this.Sequence()
            .Append(this.MoveBy(new(0, -rise), seconds).With(Ease.OutBack)).Join(this.ScaleTo(1.7f, seconds)).Join(this.TurnTo(polesUpAngle, seconds))
            .Append(this.TurnTo(polesUpAngle - trembleAngle, 0.06f)).Append(this.TurnTo(polesUpAngle + trembleAngle, 0.12f).Times(4).PingPong())
            .Append(this.TurnTo(0, seconds)).Join(this.MoveBy(new(0, rise), seconds)).Join(this.ScaleTo(1, seconds));
    }
}
