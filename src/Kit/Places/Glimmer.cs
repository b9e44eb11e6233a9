using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Light that grows and fades a little, as a lantern's or that of a sun behind leaves. It stands at a point of a scene's drawing.</summary>
sealed class Glimmer : Image
{
    const float Least = 0.1f, Most = 0.42f;

    readonly float pace, phase;

    public Glimmer(Vector2 point, float size, Color color, float pace) : base("effects/glow")
    {
        (Anchor, Position, Size, Tint) = (Anchor.TopLeft, point, new(size, size), color);
        Blend = Blend.Add;
        // Neighbours do not glow in step.
        (this.pace, phase) = (pace, point.X);
    }

    protected override void OnFrame() =>
        Alpha = float.Lerp(Least, Most, 0.5f + 0.5f * (float)Math.Sin(Game.Clock.Game * pace + phase));
}
