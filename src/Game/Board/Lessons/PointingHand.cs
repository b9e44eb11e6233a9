using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The hand that shows the player where to tap. Its position and pivot are the tip of its finger.</summary>
public sealed class PointingHand : Box
{
    /// <summary>Rotation in degrees: the hand comes from below or from above.</summary>
    public const float FromBelow = 150, FromAbove = 50;

    const float MoveTime = 0.41f, PressTime = 0.2f, PauseTime = 0.5f, LiftHeight = 34, MaxTargetSize = 200;

    /// <summary>Horizontal space that the hand needs, measured from the middle of its target.</summary>
    const float Reach = 280;

    static readonly Template<Particles> tap = new("Tile Tutorial Click", () => new Particles(
        new Emitter("effects/tap")
        {
            Burst = 1, Lifetime = 0.45f, Size = 190, StartScale = 0.3f, FadeOut = 0.9f, Rotation = 0, Tints = ["#FFFDF6"],
        }));

    readonly Image handImage;
    Routine? animation;

    public PointingHand() : base("Hand")
    {
        Anchor = Anchor.TopLeft;
        Alpha = 0;
        Children = [handImage = new("level/hand") { Anchor = Anchor.TopLeft, Pivot = new(0.58f, 0.96f) }];
    }

    /// <summary>Taps on one target after the other, repeatedly.</summary>
    public void Point(float angle, params Visual[] targets) => Point(angle, targets, isTapping: true);

    /// <summary>Points at something without tapping it.</summary>
    public void PointWithoutTap(float angle, Visual target) => Point(angle, [target], isTapping: false);

    public void Hide()
    {
        animation?.Cancel();
        this.KillTweens();
        this.FadeTo(0, 0.1f);
    }

    /// <summary>Returns the point to touch: near the corner closest to the hand, so that the hand does not hide the target.</summary>
    Vector2 GetFingertip(Visual target)
    {
        var size = Vector2.Min(target.CanvasArea.Size, new(MaxTargetSize));
        var corner = MathF.Abs(Rotation) == FromAbove ? new Vector2(0.28f, -0.36f) : new(0.22f, 0.28f);
        return target.CanvasPosition + size * corner * new Vector2(MathF.Sign(Rotation), 1);
    }

    void Point(float angle, Visual[] targets, bool isTapping)
    {
        animation?.Cancel();
        // The hand comes from the right, unless the target is too far to the right.
        var maxX = angle == FromAbove ? Canvas.DesignSize.X / 2 : Canvas.DesignSize.X - Reach;
        Rotation = targets.Max(target => target.CanvasPosition.X) > maxX ? -angle : angle;
        animation = Run(Show(targets, isTapping));
    }

    IEnumerator<Wait> Show(Visual[] targets, bool isTapping)
    {
        if (Alpha == 0) CanvasPosition = GetFingertip(targets[0]);
        this.KillTweens();
        this.FadeTo(1, PressTime);
        while (true)
        {
            foreach (var target in targets)
            {
                handImage.MoveYTo(-LiftHeight, MoveTime);
                yield return this.FlyTo(GetFingertip(target), MoveTime).With(Ease.InOutSine);
                yield return handImage.MoveYTo(0, isTapping ? PressTime : MoveTime).With(Ease.InQuad);
                if (!isTapping) continue;
                Pool.I.Take(tap, Parent!).Position = Position;
                if (target is TileBehavior { Face: var face })
                    face.Sequence().Append(face.ScaleTo(0.9f, PressTime / 2)).Append(face.ScaleTo(1, PressTime));
                yield return Wait.Seconds(PressTime);
            }
            yield return Wait.Seconds(PauseTime);
        }
    }
}
