using System.Numerics;

namespace Trillium.Engine;

/// <summary>Lettering about its middle. Its width breaks lines when <see cref="Wraps"/> is set.</summary>
public class Label(string text = "", TextStyle? style = null) : Box(text)
{
    /// <summary>Smaller letters could not be read: what players wrote and does not fit even so loses its end.</summary>
    const float Smallest = 0.6f;

    TextLayout? layout, cut, former;
    float wrappedAt, cutAt;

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

    /// <summary>Whether lettering wider than the box is drawn smaller, so that it fits; where that is not enough,
    /// what players wrote ends in "…".</summary>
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

    /// <summary>How high the letters stand, told how far to the right of the text's middle they are. They lean with the slope.</summary>
    public Func<float, float>? Curve
    {
        get;
        set
        {
            field = value;
            Renew();
        }
    }

    /// <summary>The text as laid out now, for whoever fits something around it.</summary>
    public TextLayout Layout
    {
        get
        {
            var width = !Wraps ? 0 : Hugs ? Width : Area.Width;
            if (layout is not null && width == wrappedAt) return layout;
            wrappedAt = width;
            return layout = LayOut(width);
        }
    }

    protected override Vector2 Extent => !Hugs ? Size : Wraps ? new(Width, Layout.Size.Y) : Layout.Size;

    protected internal override void Draw(Painter painter)
    {
        if (Text.Length == 0) return;
        var area = Area;
        var shown = Shrinks && IsPlain && area.Width > 0 && Layout.Size.X * Smallest > area.Width ? Cut(area.Width / Smallest) : Layout;
        // A number that changes stands there until all digits of the new one are made.
        if (former is not null && (painter.IsMade(shown) || !painter.IsMade(former))) former = null;
        shown = former ?? shown;
        var size = shown.Size;
        var shrunk = Shrinks && size.X > area.Width && area.Width > 0 ? area.Width / size.X : 1;
        if (shrunk < 1) painter.Place = Matrix3x2.CreateScale(shrunk) * painter.Place;
        var free = area.Size / shrunk - size;
        var x = Align switch { TextAlign.Left => 0, TextAlign.Right => free.X, _ => free.X / 2 };
        painter.Text(shown, area.Position / shrunk + new Vector2(x, free.Y / 2), Tint);
    }

    /// <param name="longest">Where the text ends in "…" at the latest; 0 for nowhere.</param>
    TextLayout LayOut(float width, float longest = 0)
    {
        var lettering = new TextLayout(Text, Style, Align, width, marked: !IsPlain);
        if (longest > 0) lettering.Cut(longest);
        if (Curve is not null) lettering.Bend(foot => OnCurve(foot.X - lettering.Size.X / 2));
        return lettering;
    }

    TextLayout Cut(float width)
    {
        if (cut is not null && width == cutAt) return cut;
        cutAt = width;
        return cut = LayOut(0, longest: width);
    }

    Matrix3x2 OnCurve(float aside)
    {
        var (height, next) = (Curve!(aside), Curve(aside + 1));
        return Matrix3x2.CreateRotation(MathF.Atan(height - next)) * Matrix3x2.CreateTranslation(0, -height);
    }

    void Renew()
    {
        former ??= layout;
        layout = cut = null;
        if (Hugs) PlaceChanged();
    }
}
