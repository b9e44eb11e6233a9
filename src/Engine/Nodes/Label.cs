using System.Numerics;

namespace Trillium.Engine;

/// <summary>Lettering about its middle. Its width breaks lines when <see cref="Wraps"/> is set.</summary>
public class Label(string text = "", TextStyle? style = null) : Box(text)
{
    TextLayout? layout;

    public string Text
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            layout = null;
        }
    } = text;

    public TextStyle Style
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            layout = null;
        }
    } = style ?? new();

    public TextAlign Align { get; set; } = TextAlign.Center;

    public bool Wraps { get; init; }

    /// <summary>Whether lettering wider than the box is drawn smaller, so that it fits.</summary>
    public bool Shrinks { get; init; }

    /// <summary>The text as laid out now, for whoever fits something around it.</summary>
    public TextLayout Layout => layout ??= new(Text, Style, Align, Wraps ? Area.Width : 0);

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
}
