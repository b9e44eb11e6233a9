using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Shows a place in a race in large golden letters, such as "12th".</summary>
sealed class PlaceSign : Box
{
    readonly Label[] numberLabels = CreateLabels(196), suffixLabels = CreateLabels(84);

    public PlaceSign()
    {
        // Add the wide outlines first, so that they are drawn below all letters.
        Children = [numberLabels[0], suffixLabels[0], suffixLabels[1], numberLabels[1]];
        foreach (var label in Children.Cast<Label>()) label.Anchor = Anchor.Center;
    }

    public void Show(int place)
    {
        foreach (var label in numberLabels) label.Text = $"{place}";
        foreach (var label in suffixLabels) label.Text = PlaceNames.GetOrdinalSuffix(place);
        var (numberWidth, suffixWidth) = (numberLabels[1].Layout.Size.X, suffixLabels[1].Layout.Size.X);
        foreach (var label in numberLabels) label.X = -suffixWidth / 2;
        foreach (var label in suffixLabels) (label.X, label.Y) = (numberWidth / 2 - 8, -52);
    }

    /// <summary>Creates two labels: a wide cream outline, and above it the golden text with a dark outline.</summary>
    static Label[] CreateLabels(float size)
    {
        var style = new TextStyle
        {
            Weight = FontWeight.ExtraBold, Size = size, Top = "#FFF4B8", Bottom = "#F79A22", Stroke = "#94500C", StrokeWidth = 10 + size * 0.09f,
        };
        return [new("", style with { Top = Look.Cream, Bottom = null, Stroke = Look.Cream, StrokeWidth = style.StrokeWidth + 24 }), new("", style)];
    }
}
