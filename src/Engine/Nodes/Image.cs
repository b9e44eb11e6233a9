namespace Trillium.Engine;

/// <summary>A picture in its own size unless given another.</summary>
public class Image : Box
{
    public Image(string picture) : base(picture)
    {
        Picture = Picture.Find(picture);
        Size = Picture.Size;
    }

    /// <summary>Swapping it keeps the size.</summary>
    public Picture Picture { get; set; }

    public Blend Blend { get; init; }

    /// <summary>Whether nothing shines through it. While it covers the whole canvas, what lies below is not drawn at all.</summary>
    public bool IsOpaque { get; init; }

    protected internal override void Draw(Painter painter) => painter.Picture(Picture, Area, Tint, Blend, IsOpaque);
}
