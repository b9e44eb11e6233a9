using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The colours and text styles of the game.</summary>
public static class Look
{
    public static readonly ColorFamily Leaf = new("leaf", "#1F5B4A", "#2F8F6B", "#7CCB7A", "#CFF0B0");
    public static readonly ColorFamily Petal = new("petal", "#B83A6B", "#F27C9B", "#FFC2CF", "#FFF3F0");
    public static readonly ColorFamily Honey = new("honey", "#B4610F", "#F59A23", "#FFC84A", "#FFF0B8");
    public static readonly ColorFamily Sky = new("sky", "#1F6E9C", "#4FB3D9", "#A9E1EF", "#E6F8FA");
    public static readonly ColorFamily Berry = new("berry", "#4A2E73", "#7A55B5", "#B79AE3", "#ECE2FA");

    /// <summary>For disabled or locked controls.</summary>
    public static readonly ColorFamily Disabled = new("off", "#5E7F72", "#8FAE9F", "#BFD3C4", "#E4EEE4");

    /// <summary>Colour of text on a light background.</summary>
    public static readonly Color Ink = "#23463D";
    /// <summary>Colour of text on a dark background.</summary>
    public static readonly Color Cream = "#FFFDF6";

    /// <summary>Normal text on a light background.</summary>
    public static readonly TextStyle Text = new() { Weight = FontWeight.Bold, Size = 40, Top = Ink };

    /// <summary>Secondary text on a light background.</summary>
    public static readonly TextStyle SecondaryText = Text with { Top = "#4F7A62" };

    /// <summary>Normal text on a dark background.</summary>
    public static readonly TextStyle LightText = Text with { Top = Cream };

    /// <summary>Light text with a dark outline, such as numbers on bars.</summary>
    public static readonly TextStyle OutlinedText = new()
    {
        Weight = FontWeight.ExtraBold, Size = 38, Top = Cream, Stroke = "#174A3D", StrokeWidth = 8,
    };

    /// <summary>Small light text, such as names below icons.</summary>
    public static readonly TextStyle SmallText = new() { Weight = FontWeight.ExtraBold, Size = 29, Top = Cream };

    /// <summary>Titles and button texts: light with a thick dark outline in the given colour.</summary>
    public static TextStyle Title(ColorFamily family, float size = 72) => new()
    {
        Weight = FontWeight.ExtraBold,
        Size = size,
        Top = Color.White,
        Bottom = "#FFEDB0",
        Stroke = family == Honey ? "#A4560C" : family == Petal ? "#A12F60" : family.Deep,
        StrokeWidth = size * 0.195f,
        Shadow = family == Honey ? "#8A450A" : family.Deep,
        ShadowDepth = size * 0.06f,
    };
}
