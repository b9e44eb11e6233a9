using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A place in large golden letters: "12th".</summary>
sealed class PlaceSign : Box
{
    readonly Label[] number = Letters(196), ending = Letters(84);

    public PlaceSign()
    {
        // All rims lie below all faces.
        Children = [number[0], ending[0], ending[1], number[1]];
        foreach (var label in Children.Cast<Label>()) label.Anchor = Anchor.Center;
    }

    public void Show(int place)
    {
        foreach (var label in number) label.Text = $"{place}";
        foreach (var label in ending) label.Text = PlaceNames.Ending(place);
        var (wide, narrow) = (number[1].Layout.Size.X, ending[1].Layout.Size.X);
        foreach (var label in number) label.X = -narrow / 2;
        foreach (var label in ending) (label.X, label.Y) = (wide / 2 - 8, -52);
    }

    /// <summary>A cream rim, and the golden face with its own dark edge.</summary>
    static Label[] Letters(float size)
    {
        var face = new TextStyle
        {
            Weight = FontWeight.ExtraBold, Size = size, Top = "#FFF4B8", Bottom = "#F79A22", Stroke = "#94500C", StrokeWidth = 10 + size * 0.09f,
        };
        return [new("", face with { Top = Look.Cream, Bottom = null, Stroke = Look.Cream, StrokeWidth = face.StrokeWidth + 24 }), new("", face)];
    }
}
