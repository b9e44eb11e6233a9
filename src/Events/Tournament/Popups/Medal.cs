using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Medal for one of the first three places, with the place's number.</summary>
sealed class Medal : Image
{
    /// <summary>Number of places that get a medal.</summary>
    public const int Count = 3;

    static readonly string[] metals = ["gold", "silver", "bronze"];
    static readonly Color[] outlineColors = ["#B4610F", "#4F6F8E", "#7A4526"];

    readonly Label numberLabel;

    public Medal(int place = 1) : base("icons/medal-gold")
    {
        Size = new(104, 104);
        Children = [numberLabel = new() { Anchor = Anchor.Center, Y = 11 }];
        Show(place);
    }

    public void Show(int place)
    {
        Picture = Picture.Find($"icons/medal-{GetMetal(place)}");
        (numberLabel.Text, numberLabel.Style) = ($"{place}", GetNumberStyle(place, 38));
    }

    public static string GetMetal(int place) => metals[place - 1];

    public static TextStyle GetNumberStyle(int place, float size) =>
        Look.OutlinedText with { Size = size, StrokeWidth = size * 0.24f, Stroke = outlineColors[place - 1] };
}
