using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A thing and how much of it: a reward in a chest, a price, a day's gift.</summary>
public class Amount : Box
{
    readonly Icon icon;
    readonly Label label;

    public Amount(string icon, string text) : base(text)
    {
        Size = new(120, 120);
        Children =
        [
            this.icon = new(icon),
            label = new(text, Look.Mark with { Size = 42 }) { Anchor = Anchor.FillBottom, Y = -8, Size = new(10, 0), Shrinks = true },
        ];
    }

    public Visual Number => label;
    public string Text { get => label.Text; set => label.Text = value; }
    /// <summary>How far below the picture's foot the middle of the number stands.</summary>
    public float NumberY { set => label.Y = value; }
    public string Icon { set => icon.Picture = Picture.Find(value); }
}
