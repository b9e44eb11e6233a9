namespace Trillium.Engine;

/// <summary>A picture in its own size unless given another.</summary>
public class Image : Box
{
    Picture? former;

    public Image(string picture) : base(picture)
    {
        Picture = Picture.Find(picture);
        Size = Picture.Size;
    }

    /// <summary>Swapping it keeps the size. The former one is seen until the new one is made.</summary>
    public Picture Picture
    {
        get;
        set
        {
            if (field != value) former = field;
            field = value;
        }
    }

    public Blend Blend { get; init; }

    /// <summary>Whether nothing shines through it. While it covers the whole canvas, what lies below is not drawn at all.</summary>
    public bool IsOpaque { get; init; }

    protected internal override void Draw(Painter painter) => painter.Picture(Seen(painter, Area), Area, Tint, Blend, IsOpaque);

    /// <summary>What can be shown in this area by now.</summary>
    protected Picture Seen(Painter painter, Rect area)
    {
        if (former is not null && (painter.IsMade(Picture, area) || !painter.IsMade(former, area))) former = null;
        return former ?? Picture;
    }
}
