namespace Trillium.Engine;

/// <summary>How lettering looks: face, size, fill from top to bottom, a stroke below it and a shadow below both.</summary>
public sealed record TextStyle
{
    public FontWeight Weight { get; init; } = FontWeight.SemiBold;
    public float Size { get; init; } = 40;
    public Color Top { get; init; } = Color.White;
    /// <summary>The colour at the letters' foot; the same as at the top unless set.</summary>
    public Color? Bottom { get; init; }
    public Color Stroke { get; init; } = Color.White;
    public float StrokeWidth { get; init; }
    public Color Shadow { get; init; } = Color.White;
    /// <summary>How far the shadow falls downward; 0 for none.</summary>
    public float ShadowDepth { get; init; }
    public float LineHeight { get; init; } = 1.2f;
}
