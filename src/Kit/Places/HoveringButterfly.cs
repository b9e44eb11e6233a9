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
        var time = (float)Game.Clock.Game + center.X;
        var horizontal = MathF.Sin(time * 0.5f) + 0.3f * MathF.Sin(time * 1.7f);
        var vertical = 0.5f * MathF.Sin(time * 0.8f) + 0.2f * MathF.Sin(time * 2.3f);
        Position = center + Amplitude * new Vector2(horizontal, vertical);
        Rotation = MaxTilt * MathF.Cos(time * 0.5f);
    }
}
