using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A butterfly that likes a point of a scene's drawing: it flits about there and never leaves.</summary>
sealed class Visitor : Box
{
    const float Reach = 60, Lean = 28;

    readonly Vector2 place;

    public Visitor(float x, float y, float size) : base("visitor")
    {
        (Anchor, Position, Size) = (Anchor.TopLeft, place = new(x, y), new(size, size));
        Children = [new Butterfly()];
    }

    /// <summary>Wide slow turns with small quick ones among them, leaning into each. No two fly alike.</summary>
    protected override void OnFrame()
    {
        var time = (float)Game.Clock.Game + place.X;
        var aside = MathF.Sin(time * 0.5f) + 0.3f * MathF.Sin(time * 1.7f);
        var up = 0.5f * MathF.Sin(time * 0.8f) + 0.2f * MathF.Sin(time * 2.3f);
        Position = place + Reach * new Vector2(aside, up);
        Rotation = Lean * MathF.Cos(time * 0.5f);
    }
}
