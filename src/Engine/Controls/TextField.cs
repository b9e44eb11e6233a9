using System.Numerics;

namespace Trillium.Engine;

/// <summary>A field that one writes in, with caret, selection and clipboard. A press on it begins; a press elsewhere, Enter or Escape ends.
/// With <see cref="HasLines"/>, Shift and Enter start a new line.</summary>
public class TextField(string name = "") : Control(name), IKeyTaker
{
    const float CaretWidth = 4;
    const double BlinkTime = 1.1;

    readonly Writing writing = new();
    TextLayout? layout, prompt;
    Vector2 scrolled;
    double lastTouched;

    /// <summary>What is written. Setting it tells no listener.</summary>
    public string Text
    {
        get => writing.Text;
        set
        {
            writing.Set(value);
            layout = null;
        }
    }

    /// <summary>The most it takes, in UTF-16 units.</summary>
    public int Limit { get; init; } = int.MaxValue;

    /// <summary>Whether the text goes on in further lines.</summary>
    public bool HasLines { get; init; }

    public TextStyle Style { get; init; } = new();

    /// <summary>What is to be written here, shown for as long as nothing is.</summary>
    public string Prompt { get; init; } = "";

    public TextStyle PromptStyle { get; init; } = new();

    /// <summary>Lies behind what is selected.</summary>
    public Color Selection { get; init; } = "#A9E1EF";

    /// <summary>Free room between its edge and the text.</summary>
    public Vector2 Padding { get; init; }

    public bool IsWriting => Game.Focus == this;

    /// <summary>The player changed the text.</summary>
    public event Action? Changed;

    /// <summary>The player is done, or left; comes before the click on whatever was pressed instead.</summary>
    public event Action? Ended;

    /// <summary>The player is done by Enter; comes after <see cref="Ended"/>.</summary>
    public event Action? Confirmed;

    public void Begin()
    {
        if (IsWriting || !Interactable) return;
        (Game.Focus as TextField)?.End();
        Game.Focus = this;
        writing.GoTo(Text.Length, selects: false);
        lastTouched = Game.Clock.Real;
    }

    public void End()
    {
        if (!IsWriting) return;
        Game.Focus = null;
        writing.GoTo(writing.Caret, selects: false);
        Ended?.Invoke();
    }

    void IKeyTaker.Take(FrameInput signals)
    {
        foreach (var key in signals.Keys)
            if (IsWriting) Press(key, signals.Shift);
        signals.Keys.Clear();
        if (signals.Typed.Length > 0) Write(signals.Typed);
        signals.Typed = "";
    }

    /// <summary>What was copied or cut, here or elsewhere.</summary>
    protected virtual string Clipboard { get; set; } = "";

    protected override void OnPress(Touch touch)
    {
        Begin();
        GoTo(PlaceAt(touch.Position), selects: false);
    }

    protected override void OnDrag(Touch touch) => GoTo(PlaceAt(touch.Position), selects: true);

    protected override void OnFrame()
    {
        if (IsWriting && ((Game.Pointers.WasPressed && !IsPressed) || Above<Canvas>() is not { IsListening: true })) End();
    }

    protected override void OnDisable() => End();

    protected internal override void Draw(Painter painter)
    {
        var room = Room;
        painter.PushClip(room.Around(Place));
        if (Text.Length == 0) DrawPrompt(painter, room);
        var corner = Corner(room);
        if (IsWriting)
            for (var at = writing.Start; at < writing.End; at = writing.After(at)) painter.Fill(Behind(at, corner), Selection);
        painter.Text(Layout, corner, Tint);
        if (IsWriting && (Game.Clock.Real - lastTouched) % BlinkTime < BlinkTime / 2)
            painter.Fill(new(corner + Layout.CaretAt(writing.Caret), new(CaretWidth, Layout.LineHeightAt(writing.Caret))), Style.Top);
        painter.PopClip();
    }

    Rect Room => new(Area.Position + Padding, Area.Size - 2 * Padding);

    TextLayout Layout => layout ??= new(Text, Style, TextAlign.Left, HasLines ? Room.Width - CaretWidth : 0, marked: false);

    void Press(Key key, bool selects)
    {
        switch (key)
        {
            case Key.Left: GoTo(selects || writing.Start == writing.End ? writing.Before(writing.Caret) : writing.Start, selects); break;
            case Key.Right: GoTo(selects || writing.Start == writing.End ? writing.After(writing.Caret) : writing.End, selects); break;
            case Key.Up: GoTo(PlaceBeside(-1), selects); break;
            case Key.Down: GoTo(PlaceBeside(1), selects); break;
            case Key.Home: GoTo(Layout.CharacterAt(Layout.CaretAt(writing.Caret) with { X = -1 }), selects); break;
            case Key.End: GoTo(Layout.CharacterAt(Layout.CaretAt(writing.Caret) with { X = Layout.Size.X }), selects); break;
            case Key.Backspace when writing.Remove(writing.Before(writing.Caret)): Change(); break;
            case Key.Delete when writing.Remove(writing.After(writing.Caret)): Change(); break;
            case Key.SelectAll: writing.SelectAll(); break;
            case Key.Copy or Key.Cut when writing.Selected is { Length: > 0 } selected:
                Clipboard = selected;
                if (key == Key.Cut && writing.Remove(writing.Caret)) Change();
                break;
            case Key.Paste: Write(Clipboard); break;
            case Key.Enter when HasLines && selects: Write("\n"); break;
            case Key.Enter:
                End();
                Confirmed?.Invoke();
                break;
            case Key.Back: End(); break;
        }
    }

    void Write(string text)
    {
        if (IsWriting && writing.Insert(text, Limit, HasLines)) Change();
    }

    void Change()
    {
        layout = null;
        lastTouched = Game.Clock.Real;
        Changed?.Invoke();
    }

    void GoTo(int place, bool selects)
    {
        writing.GoTo(place, selects);
        lastTouched = Game.Clock.Real;
    }

    int PlaceAt(Vector2 canvasPoint) => Layout.CharacterAt(ToLocal(canvasPoint) - Corner(Room));

    /// <summary>The place above or below the caret, or the start or end of the text where there is no further line.</summary>
    int PlaceBeside(int lines)
    {
        var height = Layout.LineHeightAt(writing.Caret);
        var to = Layout.CaretAt(writing.Caret) + new Vector2(0, (lines + 0.5f) * height);
        return to.Y < 0 ? 0 : to.Y > Layout.Size.Y ? Text.Length : Layout.CharacterAt(to);
    }

    /// <summary>Where the text's upper left corner stands, so that the caret can be seen.</summary>
    Vector2 Corner(Rect room)
    {
        var caret = IsWriting ? Layout.CaretAt(writing.Caret) : default;
        var size = Layout.Size + new Vector2(CaretWidth, 0);
        var far = new Vector2(caret.X + CaretWidth, caret.Y + Layout.LineHeightAt(writing.Caret));
        scrolled = Vector2.Clamp(scrolled, far - room.Size, caret);
        scrolled = Vector2.Clamp(scrolled, default, Vector2.Max(default, size - room.Size));
        return room.Position - scrolled + new Vector2(0, HasLines ? 0 : (room.Height - size.Y) / 2);
    }

    /// <summary>The area behind one character; a line's end is a narrow strip.</summary>
    Rect Behind(int place, Vector2 corner)
    {
        Vector2 from = Layout.CaretAt(place), to = Layout.CaretAt(writing.After(place));
        var width = from.Y == to.Y ? to.X - from.X : CaretWidth * 3;
        return new(corner.X + from.X + MathF.Min(0, width), corner.Y + from.Y, MathF.Abs(width), Layout.LineHeightAt(place));
    }

    void DrawPrompt(Painter painter, Rect room)
    {
        // The caret stands before it, not in its first letter.
        const float aside = 2 * CaretWidth;
        prompt ??= new(Prompt, PromptStyle, TextAlign.Left, HasLines ? room.Width - aside : 0);
        painter.Text(prompt, room.Position + new Vector2(aside, HasLines ? 0 : (room.Height - prompt.Size.Y) / 2), Tint);
    }
}
