using System.Numerics;

namespace Trillium.Engine;

/// <summary>Shows text, vertically centred.</summary>
public class Label(string text = "", TextStyle? style = null) : Box(text)
{
    /// <summary>Plain text is truncated instead of shrunk below this scale.</summary>
    const float MinScale = 0.6f;

    TextLayout? layout, truncatedLayout, previousLayout;
    float layoutWidth, truncatedWidth;

    public string Text
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateLayout();
        }
    } = text;

    public TextStyle Style
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateLayout();
        }
    } = style ?? new();

    public TextAlign Align
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateLayout();
        }
    } = TextAlign.Center;

    public bool Wraps
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateLayout();
        }
    }

    /// <summary>Whether text wider than the box is scaled down to fit.</summary>
    public bool ShrinksToFit { get; init; }

    /// <summary>Whether its <see cref="Box.Area"/> takes the size of the text, or only the height if it wraps.</summary>
    public bool AutoSize { get; init; }

    /// <summary>Whether markup tags are shown as text, for example in text of players. With <see cref="ShrinksToFit"/>, very long text is then
    /// truncated.</summary>
    public bool IsPlainText
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            InvalidateLayout();
        }
    }

    /// <summary>Bends the text: returns how high a letter is at this distance to the right of the centre.</summary>
    public Func<float, float>? Curve
    {
        get;
        set
        {
            field = value;
            InvalidateLayout();
        }
    }

    /// <summary>The whole text, before it is truncated or scaled down to fit.</summary>
    public TextLayout Layout
    {
        get
        {
            var wrapWidth = !Wraps ? 0 : AutoSize ? Width : Area.Width;
            if (layout is not null && wrapWidth == layoutWidth) return layout;
            layoutWidth = wrapWidth;
            return layout = CreateLayout(wrapWidth);
        }
    }

    protected override Vector2 UnstretchedSize => !AutoSize ? Size : Wraps ? new(Width, Layout.Size.Y) : Layout.Size;

    protected internal override void Draw(Painter painter)
    {
        if (Text.Length == 0)
        {
            previousLayout = null;
            return;
        }
        var area = Area;
        var shownLayout = ShrinksToFit && IsPlainText && area.Width > 0 && Layout.Size.X * MinScale > area.Width
            ? GetTruncatedLayout(area.Width / MinScale) : Layout;
        // Show the previous text until all letters of the new one are ready.
        if (previousLayout is not null && (painter.TryLoadTextures(shownLayout) || !painter.TryLoadTextures(previousLayout))) previousLayout = null;
        shownLayout = previousLayout ?? shownLayout;
        var size = shownLayout.Size;
        var scale = ShrinksToFit && size.X > area.Width && area.Width > 0 ? area.Width / size.X : 1;
        if (scale < 1) painter.Transform = Matrix3x2.CreateScale(scale) * painter.Transform;
        var freeSize = area.Size / scale - size;
        var x = Align switch { TextAlign.Left => 0, TextAlign.Right => freeSize.X, _ => freeSize.X / 2 };
        painter.DrawText(shownLayout, area.Position / scale + new Vector2(x, freeSize.Y / 2), Tint);
    }

    TextLayout CreateLayout(float wrapWidth, float maxWidth = 0)
    {
        var result = new TextLayout(Text, Style, Align, wrapWidth, hasMarkup: !IsPlainText);
        if (maxWidth > 0) result.Truncate(maxWidth);
        if (Curve is not null) result.Bend(origin => GetCurveTransform(origin.X - result.Size.X / 2));
        return result;
    }

    TextLayout GetTruncatedLayout(float width)
    {
        if (truncatedLayout is not null && width == truncatedWidth) return truncatedLayout;
        truncatedWidth = width;
        return truncatedLayout = CreateLayout(0, maxWidth: width);
    }

    Matrix3x2 GetCurveTransform(float x)
    {
        var (height, nextHeight) = (Curve!(x), Curve(x + 1));
        return Matrix3x2.CreateRotation(MathF.Atan(height - nextHeight)) * Matrix3x2.CreateTranslation(0, -height);
    }

    void InvalidateLayout()
    {
        previousLayout ??= layout;
        layout = truncatedLayout = null;
        if (AutoSize) InvalidateTransform();
    }
}
