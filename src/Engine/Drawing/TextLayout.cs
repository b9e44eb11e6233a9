using System.Numerics;

namespace Trillium.Engine;

public enum TextAlign { Left, Center, Right }

/// <summary>Text broken into lines and placed glyph by glyph. Knows no window, so it measures in tests too.</summary>
public sealed class TextLayout
{
    /// <summary>Lays text out. It breaks at \n and &lt;br&gt;, and between words where a line would pass <paramref name="width"/> (0 = never);
    /// &lt;color=#RRGGBB&gt; and &lt;size=120%&gt; up to their closing tags change what they enclose.</summary>
    public TextLayout(string text, TextStyle style, TextAlign align = TextAlign.Left, float width = 0) => throw new NotImplementedException();

    public Vector2 Size => throw new NotImplementedException();
}
