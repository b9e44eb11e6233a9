using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The soft leaf-green shadow below whatever floats over a scene; it takes its parent's shape.</summary>
public sealed class SoftShadow : Skin
{
    /// <summary>The shape in the middle of the picture and the blur that it has around it.</summary>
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
        painter.Picture(Picture, new(area.Position - new Vector2(blur), area.Size + new Vector2(2 * blur)), Tint);
    }
}
