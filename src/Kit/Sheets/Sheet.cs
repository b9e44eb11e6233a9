using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A gallery page with controls in captioned lines.</summary>
sealed class Sheet : Canvas
{
    const float Margin = 40, CaptionHeight = 54;
    static readonly TextStyle caption = Look.Text with { Size = 26, Top = Look.Leaf.Mid };

    float bottom;

    public Sheet(string title) : base(title)
    {
        Children = [new Fill { Anchor = Anchor.Fill, Tint = "#E8F5DC" }, new Label(title, Look.Title(Look.Leaf, 60)) { Y = 64 }];
        bottom = 118;
    }

    /// <summary>Adds a line of this height with evenly spaced controls.</summary>
    public Sheet Line(string about, float height, params Box[] things)
    {
        Add(new Label(about, caption) { Anchor = Anchor.TopLeft, Position = new(Margin, bottom + CaptionHeight / 2), Align = TextAlign.Left });
        bottom += CaptionHeight;
        var free = (Area.Width - 2 * Margin - things.Sum(thing => thing.Area.Width)) / things.Length;
        var x = Margin + free / 2;
        foreach (var thing in things)
        {
            Add(new Box { Anchor = Anchor.TopLeft, Position = new(x + thing.Area.Width / 2, bottom + height / 2), Children = [thing] });
            (thing.Anchor, thing.Pivot) = (Anchor.Center, new(0.5f, 0.5f));
            x += thing.Area.Width + free;
        }
        bottom += height;
        return this;
    }
}
