using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Flowers that open in both lower corners of the canvas, for celebrations.</summary>
public sealed class CornerFlowers : Box
{
    const float Delay = 0.3f, Interval = 0.1f;

    public CornerFlowers() : base("corner flowers")
    {
        Anchor = Anchor.Fill;
        Children = [CreateCorner(Anchor.BottomLeft, 1), CreateCorner(Anchor.BottomRight, -1)];
    }

    protected override void OnCreate()
    {
        foreach (var corner in Children)
            for (var i = 0; i < corner.Children.Count; i++) ((Visual)corner.Children[i]).Appear(Delay + Interval * i, 0.5f);
    }

    /// <param name="scaleX">1, or -1 for the mirrored corner.</param>
    static Box CreateCorner(Anchor anchor, float scaleX) => new()
    {
        Anchor = anchor, Pivot = new(0, 1), Position = new(-26 * scaleX, 24), Size = new(380, 330), Scale = new(scaleX, 1),
        Children =
        [
            // They grow from the corner. The lowest ones hang below it, which a tall window shows.
            new Image("kit/corner-leaves") { Anchor = Anchor.BottomLeft, Pivot = new(0, 330 / 390f) },
            Flower(88, 178, 210), Flower(226, 262, 150), Flower(46, 302, 132),
        ],
    };

    static Image Flower(float x, float y, float size) => new(TitleFlower.I.LargePicture)
    {
        Anchor = Anchor.TopLeft, Position = new Vector2(x, y), Size = new(size, size),
    };
}
