using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A soft green shadow in the shape of its parent.</summary>
public sealed class SoftShadow : Skin
{
    /// <summary>Size of the shape in the middle of the picture, and of the blur around it.</summary>
    const float Shape = 120, Blur = 40;

    public SoftShadow() : base("kit/soft-shadow")
    {
        Tint = Look.Leaf.Deep.WithAlpha(0.3f);
        Size = new(-12, -12);
        Y = 15;
    }

    protected override void Draw(Painter painter)
    {
        var area = Area;
        var blur = Blur * MathF.Min(1, MathF.Min(area.Width, area.Height) / Shape);
        painter.DrawPicture(Picture, new(area.Position - new Vector2(blur), area.Size + new Vector2(2 * blur)), Tint);
    }
}
