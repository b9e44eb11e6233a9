using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The colours and the lettering of Trillium.</summary>
public static class Look
{
    public static readonly Family Leaf = new("leaf", "#1F5B4A", "#2F8F6B", "#7CCB7A", "#CFF0B0");
    public static readonly Family Petal = new("petal", "#B83A6B", "#F27C9B", "#FFC2CF", "#FFF3F0");
    public static readonly Family Honey = new("honey", "#B4610F", "#F59A23", "#FFC84A", "#FFF0B8");
    public static readonly Family Sky = new("sky", "#1F6E9C", "#4FB3D9", "#A9E1EF", "#E6F8FA");
    public static readonly Family Berry = new("berry", "#4A2E73", "#7A55B5", "#B79AE3", "#ECE2FA");

    /// <summary>What is out of reach.</summary>
    public static readonly Family Off = new("off", "#5E7F72", "#8FAE9F", "#BFD3C4", "#E4EEE4");

    public static readonly Color Ink = "#23463D";
    public static readonly Color Cream = "#FFFDF6";

    /// <summary>Running text on light ground.</summary>
    public static readonly TextStyle Text = new() { Weight = FontWeight.Bold, Size = 40, Top = Ink };

    /// <summary>What stands beside the main thing on light ground.</summary>
    public static readonly TextStyle QuietText = Text with { Top = "#4F7A62" };

    /// <summary>Running text on dark ground.</summary>
    public static readonly TextStyle LightText = Text with { Top = Cream };

    /// <summary>Numbers and names on bars and labels.</summary>
    public static readonly TextStyle Mark = new() { Weight = FontWeight.ExtraBold, Size = 38, Top = Cream, Stroke = "#174A3D", StrokeWidth = 8 };

    /// <summary>Names below icons and numbers on badges.</summary>
    public static readonly TextStyle Tag = new() { Weight = FontWeight.ExtraBold, Size = 29, Top = Cream };

    /// <summary>Headlines and the words on buttons: a thick stroke in the deep tone of their family under a light fill.</summary>
    public static TextStyle Title(Family family, float size = 72) => new()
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
