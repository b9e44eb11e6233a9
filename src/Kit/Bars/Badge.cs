using System.Globalization;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A petal with a number: this many things wait here. It shows while there are any.</summary>
public class Badge : Image
{
    readonly Label label;

    public Badge() : base("kit/badge")
    {
        Size = new(62, 62);
        Active = false;
        label = new("", Look.Tag with { Size = 35 }) { Anchor = Anchor.Fill, Shrinks = true };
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
