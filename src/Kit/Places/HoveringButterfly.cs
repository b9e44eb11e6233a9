using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A butterfly that flutters around a point of a background scene.</summary>
sealed class HoveringButterfly : Box
{
    const float Amplitude = 60, MaxTilt = 28;

    readonly Vector2 center;

    public HoveringButterfly(float x, float y, float size) : base("visitor")
    {
        (Anchor, Position, Size) = (Anchor.TopLeft, center = new(x, y), new(size, size));
        Children = [new Butterfly()];
    }

    /// <summary>Moves the butterfly around its centre. The time is shifted by the centre's x, so that several butterflies do not move in
    /// step.</summary>
    protected override void OnFrame()
    {
        // After days, a float would be too coarse for smooth movement.
        var time = Game.Clock.Game + center.X;
        var horizontal = Math.Sin(time * 0.5) + 0.3 * Math.Sin(time * 1.7);
        var vertical = 0.5 * Math.Sin(time * 0.8) + 0.2 * Math.Sin(time * 2.3);
        Position = center + Amplitude * new Vector2((float)horizontal, (float)vertical);
        Rotation = MaxTilt * (float)Math.Cos(time * 0.5);
    }
}
