using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The glove that shows where to tap. Its position is the tip of its finger, about which it turns.</summary>
public sealed class PointingHand : Box
{
    /// <summary>The angles at which it points: onto the board from below, onto the boosters from above and from the middle.</summary>
    public const float FromBelow = 150, FromAbove = 50;

    const float Way = 0.41f, Press = 0.2f, Rest = 0.5f, Lift = 34, LargestThing = 200;

    static readonly Template<Particles> tap = new("Tile Tutorial Click", () => new Particles(
        new Emitter("effects/tap") { Burst = 1, Life = 0.45f, Size = 190, GrowFrom = 0.3f, FadeOut = 0.9f, Rotation = 0, Tints = ["#FFFDF6"] }));

    readonly Image glove;
    Routine? showing;

    public PointingHand() : base("Hand")
    {
        Anchor = Anchor.TopLeft;
        Alpha = 0;
        Children = [glove = new("level/hand") { Anchor = Anchor.TopLeft, Pivot = new(0.58f, 0.96f) }];
    }

    /// <summary>Taps on one thing after the other, over and over.</summary>
    public void Point(float angle, params Visual[] things) => Point(angle, things, taps: true);

    /// <summary>Only shows where something is that cannot be tapped.</summary>
    public void PointOut(float angle, Visual thing) => Point(angle, [thing], taps: false);

    public void Hide()
    {
        showing?.Cancel();
        this.KillTweens();
        this.FadeTo(0, 0.1f);
    }

    /// <summary>It touches the corner on its own side, so that the thing can be seen.</summary>
    Vector2 TipOn(Visual thing)
    {
        var size = Vector2.Min(thing.CanvasArea.Size, new(LargestThing));
        var corner = MathF.Abs(Rotation) == FromAbove ? new Vector2(MathF.Sign(Rotation) * 0.28f, -0.36f) : new(0.22f, 0.28f);
        return thing.CanvasPosition + size * corner;
    }

    void Point(float angle, Visual[] things, bool taps)
    {
        showing?.Cancel();
        Rotation = angle == FromAbove && things[0].CanvasPosition.X > Canvas.DesignSize.X / 2 ? -angle : angle;
        showing = Run(Show(things, taps));
    }

    IEnumerator<Wait> Show(Visual[] things, bool taps)
    {
        if (Alpha == 0) CanvasPosition = TipOn(things[0]);
        this.KillTweens();
        this.FadeTo(1, Press);
        while (true)
        {
            foreach (var thing in things)
            {
                glove.MoveYTo(-Lift, Way);
                yield return this.FlyTo(TipOn(thing), Way).With(Ease.InOutSine);
                yield return glove.MoveYTo(0, taps ? Press : Way).With(Ease.InQuad);
                if (!taps) continue;
                Pool.I.Take(tap, Parent!).Position = Position;
                if (thing is TileBehavior { Face: var face })
                    face.Sequence().Append(face.ScaleTo(0.9f, Press / 2)).Append(face.ScaleTo(1, Press));
                yield return Wait.Seconds(Press);
            }
            yield return Wait.Seconds(Rest);
        }
    }
}
