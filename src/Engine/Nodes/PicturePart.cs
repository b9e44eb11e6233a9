namespace Trillium.Engine;

/// <summary>Lies over one part of the picture it stands on, however that is stretched: the face of a button, the hollow of a bar. What
/// stands on it lives in the picture's own units, and so grows and shrinks with it.</summary>
public class PicturePart : Box
{
    readonly Rect part;

    public PicturePart(float x, float y, float width, float height)
    {
        part = new(x, y, width, height);
        Anchor = Anchor.Fill;
    }

    // A picture squeezed to nothing has no units; its parts then keep theirs.
    protected override float Unit => Parent is Image image && image.Picture.ScaleIn(image.Area) is > 0 and var scale ? scale : 1;

    protected override Rect Ground
    {
        get
        {
            if (Parent is not Image image) return base.Ground;
            var (picture, area) = (image.Picture, image.Area);
            return Rect.FromCorners(picture.PointIn(area, part.Position), picture.PointIn(area, part.Position + part.Size));
        }
    }
}
