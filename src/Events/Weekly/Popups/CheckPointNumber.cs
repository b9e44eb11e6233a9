using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A check point's number on the twig: green when reached, gold while it is being filled.</summary>
sealed class CheckPointNumber : Image
{
    static readonly TextStyle toCome = Look.Tag with { Size = 34, Top = "#6B4A28" };
    static readonly TextStyle done = Look.Tag with { Size = 36, Stroke = "#2B7A4E", StrokeWidth = 7 };
    static readonly TextStyle active = Look.Tag with { Size = 42, Stroke = "#B4610F", StrokeWidth = 7 };

    readonly Label number;

    public CheckPointNumber() : base("weekly/point-to-come") => Children = [number = new() { Anchor = Anchor.Center, Y = -2 }];

    /// <param name="index">Its place in the row, from 0.</param>
    /// <param name="present">That of the check point being filled.</param>
    public void Show(int index, int present)
    {
        var (state, style, size) = index == present ? ("active", active, 78) : index < present ? ("done", done, 64) : ("to-come", toCome, 64);
        Picture = Picture.Find($"weekly/point-{state}");
        Size = new(size, size * 68 / 64f);
        (number.Text, number.Style) = ($"{index + 1}", style);
    }
}
