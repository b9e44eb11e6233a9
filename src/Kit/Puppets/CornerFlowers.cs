using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Celebrates with flowers that open in both lower corners of the canvas.</summary>
public sealed class CornerFlowers : Box
{
    const float Delay = 0.3f, Gap = 0.1f;

    public CornerFlowers() : base("corner flowers")
    {
        Anchor = Anchor.Fill;
        Children = [Corner(Anchor.BottomLeft, 1), Corner(Anchor.BottomRight, -1)];
    }

    protected override void OnCreate()
    {
        foreach (var corner in Children)
            for (var i = 0; i < corner.Children.Count; i++) ((Visual)corner.Children[i]).Appear(Delay + Gap * i, 0.5f);
    }

    /// <param name="side">1, or -1 for the mirrored corner.</param>
    static Box Corner(Anchor anchor, float side) => new()
    {
        Anchor = anchor, Pivot = new(0, 1), Position = new(-26 * side, 24), Size = new(380, 330), Scale = new(side, 1),
        Children =
        [
            new Image("kit/corner-leaves") { Anchor = Anchor.BottomLeft, Pivot = new(0, 1) },
            Flower(88, 178, 210), Flower(226, 262, 150), Flower(46, 302, 132),
        ],
    };

    static Image Flower(float x, float y, float size) => new(TitleFlower.I.Large)
    {
        Anchor = Anchor.TopLeft, Position = new Vector2(x, y), Size = new(size, size),
    };
}
