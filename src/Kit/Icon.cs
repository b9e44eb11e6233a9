using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A picture scaled to fit into its parent, with its proportions kept.</summary>
public class Icon : Image
{
    public Icon(string picture) : base(picture)
    {
        Anchor = Anchor.Fill;
        Size = default;
    }

    protected override void Draw(Painter painter)
    {
        var area = Area;
        var picture = GetReadyPicture(painter, area);
        var size = picture.Size;
        size *= MathF.Min(area.Width / size.X, area.Height / size.Y);
        painter.DrawPicture(picture, new(area.Center - size / 2, size), Tint, Blend);
    }
}
