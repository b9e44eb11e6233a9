using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Round sign with the number of a checkpoint: green if the checkpoint is complete, golden if it is the current one.</summary>
sealed class CheckPointNumber : Image
{
    static readonly TextStyle futureStyle = Look.SmallText with { Size = 34, Top = "#6B4A28" };
    static readonly TextStyle doneStyle = Look.SmallText with { Size = 36, Stroke = "#2B7A4E", StrokeWidth = 7 };
    static readonly TextStyle activeStyle = Look.SmallText with { Size = 42, Stroke = "#B4610F", StrokeWidth = 7 };

    readonly Label number;

    public CheckPointNumber() : base("weekly/point-to-come") => Children = [number = new() { Anchor = Anchor.Center, Y = -2 }];

    /// <param name="index">Index of the checkpoint.</param>
    /// <param name="currentIndex">Index of the current checkpoint.</param>
    public void Show(int index, int currentIndex)
    {
        var (state, style, size) = index == currentIndex ? ("active", activeStyle, 78) : index < currentIndex ? ("done", doneStyle, 64)
            : ("to-come", futureStyle, 64);
        Picture = Picture.Find($"weekly/point-{state}");
        Size = new(size, size * 68 / 64f);
        (number.Text, number.Style) = ($"{index + 1}", style);
    }
}
