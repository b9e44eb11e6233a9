using System.Numerics;

namespace Trillium.Engine;

/// <summary>Lettering about its middle. Its width breaks lines when <see cref="Wraps"/> is set.</summary>
public class Label(string text = "", TextStyle? style = null) : Box(text)
{
    TextLayout? layout;
    float wrappedAt;

    public string Text
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Renew();
        }
    } = text;

    public TextStyle Style
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Renew();
        }
    } = style ?? new();

    public TextAlign Align
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Renew();
        }
    } = TextAlign.Center;

    public bool Wraps { get; init; }

    /// <summary>Whether lettering wider than the box is drawn smaller, so that it fits.</summary>
    public bool Shrinks { get; init; }

    /// <summary>Whether the box takes the size of its text; of one that wraps, the height.</summary>
    public bool Hugs { get; init; }

    /// <summary>Whether tags are letters like others: for what players wrote.</summary>
    public bool IsPlain
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Renew();
        }
    }

    /// <summary>How high the letters stand, told how far along the text they are, from 0 to 1. They lean with the slope.</summary>
    public Func<float, float>? Curve { get; set; }

    /// <summary>The text as laid out now, for whoever fits something around it.</summary>
    public TextLayout Layout
    {
        get
        {
            var width = !Wraps ? 0 : Hugs ? Width : Area.Width;
            if (layout is not null && width == wrappedAt) return layout;
            wrappedAt = width;
            layout = new(Text, Style, Align, width, marked: !IsPlain);
            if (Curve is not null) layout.Bend(OnCurve);
            return layout;
        }
    }

    protected override Vector2 Extent => !Hugs ? Size : Wraps ? new(Width, Layout.Size.Y) : Layout.Size;

    protected internal override void Draw(Painter painter)
    {
        if (Text.Length == 0) return;
        var (area, size) = (Area, Layout.Size);
        var shrunk = Shrinks && size.X > area.Width && area.Width > 0 ? area.Width / size.X : 1;
        if (shrunk < 1) painter.Place = Matrix3x2.CreateScale(shrunk) * painter.Place;
        var free = area.Size / shrunk - size;
        var x = Align switch { TextAlign.Left => 0, TextAlign.Right => free.X, _ => free.X / 2 };
        painter.Text(Layout, area.Position / shrunk + new Vector2(x, free.Y / 2), Tint);
    }

    Matrix3x2 OnCurve(int letter, Vector2 foot)
    {
        const float step = 0.001f;
        var width = layout!.Size.X;
        var (height, next) = (Curve!(foot.X / width), Curve(foot.X / width + step));
        return Matrix3x2.CreateRotation(-MathF.Atan((next - height) / (step * width))) * Matrix3x2.CreateTranslation(0, -height);
    }

    void Renew()
    {
        layout = null;
        if (Hugs) PlaceChanged();
    }
}
