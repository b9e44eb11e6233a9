namespace Trillium.Engine;

/// <summary>Covers one part of its parent's picture, such as the face of a button, even if the picture is stretched. Its children use the picture's
/// units.</summary>
public class PicturePart : Box
{
    readonly Rect part;

    public PicturePart(float x, float y, float width, float height)
    {
        part = new(x, y, width, height);
        Anchor = Anchor.Fill;
    }

    // Must not be 0, because the size is divided by it.
    protected override float UnitSize => Parent is Image image && image.Picture.GetScale(image.Area) is > 0 and var scale ? scale : 1;

    protected override Rect ParentArea
    {
        get
        {
            if (Parent is not Image image) return base.ParentArea;
            var (picture, area) = (image.Picture, image.Area);
            return Rect.FromCorners(picture.MapPoint(area, part.Position), picture.MapPoint(area, part.Position + part.Size));
        }
    }
}
