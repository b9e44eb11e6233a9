using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>The butterfly that hides in a chest. A trail shows its path for a moment.</summary>
public sealed class HidingButterfly : Box
{
    static readonly Vector2[] circlePath = [new(470, 200), new(300, 190), new(200, 300), new(320, 330), new(380, 200), new(542, 118)];

    readonly Particles trail =
        new(new Emitter("effects/mote") { PerSecond = 16, Lifetime = 1.8f, Size = (9, 15), Rotation = 0, Tints = ["#4FB3D9"] });

    public HidingButterfly() : base("butterfly")
    {
        Anchor = Anchor.TopLeft;
        Position = circlePath[^1];
        Size = new(184, 184);
        Rotation = 14;
        Children = [trail, new Butterfly()];
    }

    /// <summary>Starts to fly in circles.</summary>
    public Routine Flutter() => Run(FlyInCircles());

    /// <summary>Flies along a curve through these points, which are relative to the top left corner of the mini game.</summary>
    public Tween FlyThrough(float seconds, params ReadOnlySpan<Vector2> points)
    {
        var parent = FindParent<Box>()!;
        var corner = parent.Area.Position;
        var path = new Vector2[points.Length];
        for (var i = 0; i < path.Length; i++) path[i] = Vector2.Transform(corner + points[i], parent.CanvasTransform);
        return this.FlyAlong(seconds, path).With(Ease.InOutSine);
    }

    /// <summary>Appears at a point and grows to its full size.</summary>
    public void Appear(Vector2 position)
    {
        this.KillTweens();
        (Position, Zoom, Active) = (position, 0.2f, true);
        this.ScaleTo(1, 0.5f).With(Ease.OutBack);
    }

    IEnumerator<Wait> FlyInCircles()
    {
        while (true)
        {
            yield return FlyThrough(5, circlePath);
            yield return Wait.Seconds(1.2f);
        }
    }
}
