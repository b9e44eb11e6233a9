using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A place in large golden letters: "12th".</summary>
sealed class PlaceSign : Box
{
    readonly Label[] number = CreateLabels(196), suffix = CreateLabels(84);

    public PlaceSign()
    {
        // Draw all outlines below all letters.
        Children = [number[0], suffix[0], suffix[1], number[1]];
        foreach (var label in Children.Cast<Label>()) label.Anchor = Anchor.Center;
    }

    public void Show(int place)
    {
        foreach (var label in number) label.Text = $"{place}";
        foreach (var label in suffix) label.Text = PlaceNames.GetOrdinalSuffix(place);
        var (numberWidth, suffixWidth) = (number[1].Layout.Size.X, suffix[1].Layout.Size.X);
        foreach (var label in number) label.X = -suffixWidth / 2;
        foreach (var label in suffix) (label.X, label.Y) = (numberWidth / 2 - 8, -52);
    }

    /// <summary>Creates two labels: a wide cream outline, and above it the golden text with a dark outline.</summary>
    static Label[] CreateLabels(float size)
    {
        var face = new TextStyle
        {
            Weight = FontWeight.ExtraBold, Size = size, Top = "#FFF4B8", Bottom = "#F79A22", Stroke = "#94500C", StrokeWidth = 10 + size * 0.09f,
        };
        return [new("", face with { Top = Look.Cream, Bottom = null, Stroke = Look.Cream, StrokeWidth = face.StrokeWidth + 24 }), new("", face)];
    }
}
