namespace Trillium.Engine;

/// <summary>A picture of which a share shows: a bar or a ring that fills.</summary>
public class Gauge(string picture, Reveal reveal = Reveal.FromLeft) : Image(picture)
{
    /// <summary>From 0, nothing, to 1, all of it.</summary>
    public float Share { get; set; }

    protected internal override void Draw(Painter painter) =>
        painter.Picture(Picture, Area, Tint, reveal, Math.Clamp(Share, 0, 1), Blend);
}
