namespace Trillium.Engine;

/// <summary>The appearance of text: font, size, colours, stroke and shadow.</summary>
public sealed record TextStyle
{
    public FontWeight Weight { get; init; } = FontWeight.SemiBold;
    public float Size { get; init; } = 40;
    /// <summary>The colour at the top of the letters.</summary>
    public Color Top { get; init; } = Color.White;
    /// <summary>The colour at the bottom of the letters. If null, the same as at the top.</summary>
    public Color? Bottom { get; init; }
    public Color Stroke { get; init; } = Color.White;
    public float StrokeWidth { get; init; }
    public Color Shadow { get; init; } = Color.White;
    /// <summary>The distance by which the shadow is moved down. If 0, there is no shadow.</summary>
    public float ShadowDepth { get; init; }
    /// <summary>Relative to the font size.</summary>
    public float LineHeight { get; init; } = 1.2f;
}
