using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A soft shadow that its parent casts; green by default.</summary>
public sealed class SoftShadow : Skin
{
    /// <summary>In the picture of the shadow: size of the solid shape in the middle, and width of the blur around it.</summary>
    const float ShapeSize = 120, BlurWidth = 40;

    public SoftShadow() : base("kit/soft-shadow")
    {
        Tint = Look.Leaf.Deep.WithAlpha(0.3f);
        Size = new(-12, -12);
        Y = 15;
    }

    protected override void Draw(Painter painter)
    {
        var area = Area;
        var blur = BlurWidth * MathF.Min(1, MathF.Min(area.Width, area.Height) / ShapeSize);
        painter.DrawPicture(Picture, new(area.Position - new Vector2(blur), area.Size + new Vector2(2 * blur)), Tint);
    }
}
