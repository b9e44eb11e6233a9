using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>An icon with an amount, such as a reward.</summary>
public class AmountIcon : Box
{
    readonly Icon icon;
    readonly Label label;

    public AmountIcon(string icon, string text) : base(text)
    {
        Size = new(120, 120);
        Children =
        [
            this.icon = new(icon),
            label = new(text, Look.OutlinedText with { Size = 42 }) { Anchor = Anchor.FillBottom, Y = -8, Size = new(10, 0), ShrinksToFit = true },
        ];
    }

    public Visual AmountLabel => label;
    public string Text { get => label.Text; set => label.Text = value; }
    /// <summary>Vertical position of the amount's centre, relative to the lower edge of the icon.</summary>
    public float AmountY { set => label.Y = value; }
    /// <summary>Name of the icon's picture.</summary>
    public string Icon { set => icon.Picture = Picture.Find(value); }
}
