using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A gallery page with controls in captioned lines.</summary>
sealed class Sheet : Canvas
{
    const float Margin = 40, CaptionHeight = 54;
    static readonly TextStyle captionStyle = Look.Text with { Size = 26, Top = Look.Leaf.Mid };

    float bottom;

    public Sheet(string title) : base(title)
    {
        Children = [new Fill { Anchor = Anchor.Fill, Tint = "#E8F5DC" }, new Label(title, Look.Title(Look.Leaf, 60)) { Y = 64 }];
        bottom = 118;
    }

    /// <summary>Adds a line of this height with evenly spaced controls.</summary>
    public Sheet AddLine(string caption, float height, params Box[] controls)
    {
        Add(new Label(caption, captionStyle) { Anchor = Anchor.TopLeft, Position = new(Margin, bottom + CaptionHeight / 2), Align = TextAlign.Left });
        bottom += CaptionHeight;
        var gap = (Area.Width - 2 * Margin - controls.Sum(control => control.Area.Width)) / controls.Length;
        var x = Margin + gap / 2;
        foreach (var control in controls)
        {
            Add(new Box { Anchor = Anchor.TopLeft, Position = new(x + control.Area.Width / 2, bottom + height / 2), Children = [control] });
            (control.Anchor, control.Pivot) = (Anchor.Center, new(0.5f, 0.5f));
            x += control.Area.Width + gap;
        }
        bottom += height;
        return this;
    }
}
