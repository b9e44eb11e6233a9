namespace Trillium.Engine;

/// <summary>Shows a picture, by default in its own size.</summary>
public class Image : Box
{
    Picture? previousPicture;

    public Image(string picture) : base(picture)
    {
        Picture = Picture.Find(picture);
        Size = Picture.Size;
    }

    /// <summary>Setting it does not change the size of the box. The previous picture is shown until the new one is ready.</summary>
    public Picture Picture
    {
        get;
        set
        {
            if (field != value) previousPicture = field;
            field = value;
        }
    }

    public Blend Blend { get; init; }

    /// <summary>Whether the picture has no transparent parts. While it hides the whole canvas, nothing below it is drawn.</summary>
    public bool IsOpaque { get; init; }

    /// <summary>Whether it is as wide as the canvas and continues beside it if the window has another shape. Backgrounds always do.</summary>
    public bool ContinuesAtSides { get; init; }

    /// <summary>Whether the lines and colours at its lower edge continue down to the end of a tall window.</summary>
    public bool ContinuesBelow { get; init; }

    protected internal override void Draw(Painter painter)
    {
        var picture = GetReadyPicture(painter, Area);
        if (ContinuesAtSides) painter.DrawAcrossWindow(picture, Area, Tint);
        else painter.DrawPicture(picture, Area, Tint, Blend, IsOpaque);
        if (ContinuesBelow) painter.ExtendColumns(picture, Area, Tint);
    }

    /// <summary>Returns the current picture, or the previous one while only that one is ready.</summary>
    protected Picture GetReadyPicture(Painter painter, Rect area)
    {
        if (previousPicture is not null && (painter.TryLoadTexture(Picture, area) || !painter.TryLoadTexture(previousPicture, area)))
            previousPicture = null;
        return previousPicture ?? Picture;
    }
}
