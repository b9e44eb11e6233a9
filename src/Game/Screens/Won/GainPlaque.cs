using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Shows the icon and the amount of something won.</summary>
public sealed class GainPlaque : Skin
{
    public GainPlaque(string icon, int amount) : base("kit/inset")
    {
        Anchor = Anchor.Top;
        Size = new(312, 88);
        Children =
        [
            new Image(icon) { X = -92, Y = 44, Size = new(112, 112) },
            new Label($"+{NumberLabel.GroupThousands(amount)}", Look.Title(Look.Honey, 70))
            {
                X = 50, Y = 42, Size = new(190, 84), ShrinksToFit = true,
            },
        ];
    }
}
