namespace Trillium.Engine;

/// <summary>Shows a part of a picture: a bar or a ring that fills.</summary>
public class Gauge(string picture, Reveal reveal = Reveal.FromLeft) : Image(picture)
{
    /// <summary>The visible fraction, from 0 to 1.</summary>
    public float Progress { get; set; }

    protected internal override void Draw(Painter painter) => painter.DrawPicture(Picture, Area, Tint, reveal, Math.Clamp(Progress, 0, 1), Blend);
}
