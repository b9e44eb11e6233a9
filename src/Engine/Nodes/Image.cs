namespace Trillium.Engine;

/// <summary>Shows a picture, by default in its own size.</summary>
public class Image : Box
{
    Picture? previous;

    public Image(string picture) : base(picture)
    {
        Picture = Picture.Find(picture);
        Size = Picture.Size;
    }

    /// <summary>Changing it does not change the size. The previous picture is shown until the new one is ready.</summary>
    public Picture Picture
    {
        get;
        set
        {
            if (field != value) previous = field;
            field = value;
        }
    }

    public Blend Blend { get; init; }

    /// <summary>Whether the picture has no transparent parts. While it covers the canvas, nothing below it is drawn.</summary>
    public bool IsOpaque { get; init; }

    protected internal override void Draw(Painter painter) => painter.DrawPicture(GetReadyPicture(painter, Area), Area, Tint, Blend, IsOpaque);

    /// <summary>Returns the current picture, or the previous one while the current one is not ready.</summary>
    protected Picture GetReadyPicture(Painter painter, Rect area)
    {
        if (previous is not null && (painter.IsReady(Picture, area) || !painter.IsReady(previous, area))) previous = null;
        return previous ?? Picture;
    }
}
