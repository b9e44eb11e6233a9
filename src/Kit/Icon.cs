using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A picture as large as will fit into the box it stands on, in its own proportions.</summary>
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
        var picture = Seen(painter, area);
        var size = picture.Size;
        size *= MathF.Min(area.Width / size.X, area.Height / size.Y);
        painter.Picture(picture, new(area.Center - size / 2, size), Tint, Blend);
    }
}
