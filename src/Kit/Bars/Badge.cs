using System.Globalization;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A number on a small petal, such as the number of unclaimed rewards. Hidden while it is 0.</summary>
public class Badge : Image
{
    readonly Label label;

    public Badge() : base("kit/badge")
    {
        Size = new(62, 62);
        Active = false;
        label = new("", Look.SmallText with { Size = 35 }) { Anchor = Anchor.Fill, ShrinksToFit = true };
        Children = [new PicturePart(13, 14, 46, 44) { Children = [label] }];
    }

    public int Count
    {
        get;
        set
        {
            field = value;
            Active = value > 0;
            label.Text = value > 99 ? "99+" : value.ToString(CultureInfo.InvariantCulture);
        }
    }
}
