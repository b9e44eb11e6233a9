using System.Numerics;

namespace Trillium.Engine;

/// <summary>A text field. A press on it begins editing; a press elsewhere, Enter or Escape ends it.</summary>
public class TextField(string name = "") : Control(name), IKeyHandler
{
    const float CaretWidth = 4;
    const double BlinkPeriod = 1.1;

    readonly TextEditor editor = new();
    TextLayout? layout, placeholderLayout;
    Vector2 scrollOffset;
    double blinkStart;
    /// <summary>Time and caret index of the last press.</summary>
    (double Time, int Index) lastPress = (double.NegativeInfinity, 0);

    /// <summary>Setting it does not raise <see cref="Changed"/>.</summary>
    public string Text
    {
        get => editor.Text;
        set
        {
            editor.SetText(value);
            layout = null;
        }
    }

    /// <summary>Maximum length of entered text, in UTF-16 code units.</summary>
    public int MaxLength { get; init; } = int.MaxValue;

    /// <summary>Whether the text can have several lines.</summary>
    public bool IsMultiline { get; init; }

    /// <summary>Whether Shift+Enter starts a new line if <see cref="IsMultiline"/> is set. Otherwise the text only wraps.</summary>
    public bool AcceptsLineBreaks { get; init; } = true;

    public TextStyle Style { get; init; } = new();

    /// <summary>Shown while the field is empty.</summary>
    public string Placeholder { get; init; } = "";

    public TextStyle PlaceholderStyle { get; init; } = new();

    /// <summary>The colour behind selected text.</summary>
    public Color SelectionColor { get; init; } = "#A9E1EF";

    /// <summary>The space between the edge of the field and the text.</summary>
    public Vector2 Padding { get; init; }

    public bool IsEditing => Game.Focus == this;

    /// <summary>Raised when the player has changed the text.</summary>
    public event Action? Changed;

    /// <summary>Raised when editing ends.</summary>
    public event Action? EditEnded;

    /// <summary>Raised when the player has pressed Enter, after <see cref="EditEnded"/>.</summary>
    public event Action? Confirmed;

    public void BeginEdit()
    {
        if (IsEditing || !Interactable) return;
        (Game.Focus as TextField)?.EndEdit();
        Game.Focus = this;
        editor.MoveCaret(Text.Length, extendSelection: false);
        blinkStart = Game.Clock.Real;
    }

    public void EndEdit()
    {
        if (!IsEditing) return;
        Game.Focus = null;
        editor.MoveCaret(editor.Caret, extendSelection: false);
        EditEnded?.Invoke();
    }

    void IKeyHandler.HandleKeys(FrameInput input)
    {
        foreach (var key in input.Keys)
            if (IsEditing) HandleKey(key, input.Shift);
        input.Keys.Clear();
        if (input.TypedText.Length > 0) InsertText(input.TypedText);
        input.TypedText = "";
    }

    /// <summary>The text that was copied or cut last. By default, each text field has its own.</summary>
    protected virtual string Clipboard { get; set; } = "";

    protected override void OnPress(Touch touch)
    {
        BeginEdit();
        var index = IndexAt(touch.Position);
        MoveCaret(index, extendSelection: false);
        var now = Game.Clock.Real;
        if (index == lastPress.Index && now - lastPress.Time < Pointers.MaxDoubleClickTime) editor.SelectWord();
        lastPress = (now, index);
    }

    protected override void OnDrag(Touch touch) => MoveCaret(IndexAt(touch.Position), extendSelection: true);

    protected override void OnFrame()
    {
        if (IsEditing && ((Game.Pointers.WasPressed && !IsPressed) || FindParent<Canvas>() is not { IsInteractive: true })) EndEdit();
    }

    protected override void OnDisable() => EndEdit();

    protected internal override void Draw(Painter painter)
    {
        var textArea = TextArea;
        painter.PushClip(textArea.TransformBounds(CanvasTransform));
        if (Text.Length == 0) DrawPlaceholder(painter, textArea);
        var origin = ScrollToCaret(textArea);
        if (IsEditing)
            for (var index = editor.SelectionStart; index < editor.SelectionEnd; index = editor.GetNext(index))
                painter.Fill(GetSelectionArea(index, origin), SelectionColor);
        painter.DrawText(Layout, origin, Tint);
        if (IsEditing && (Game.Clock.Real - blinkStart) % BlinkPeriod < BlinkPeriod / 2)
            painter.Fill(new(origin + Layout.CaretAt(editor.Caret), new(CaretWidth, Layout.LineHeightAt(editor.Caret))), Style.Top);
        painter.PopClip();
    }

    Rect TextArea => new(Area.Position + Padding, Area.Size - 2 * Padding);

    TextLayout Layout => layout ??= new(Text, Style, TextAlign.Left, IsMultiline ? TextArea.Width - CaretWidth : 0, hasMarkup: false);

    void HandleKey(Key key, bool isShiftHeld)
    {
        switch (key)
        {
            case Key.Left:
                MoveCaret(editor.HasSelection && !isShiftHeld ? editor.SelectionStart : editor.GetPrevious(editor.Caret), isShiftHeld);
                break;
            case Key.Right:
                MoveCaret(editor.HasSelection && !isShiftHeld ? editor.SelectionEnd : editor.GetNext(editor.Caret), isShiftHeld);
                break;
            case Key.Up: MoveCaret(IndexAboveOrBelow(-1), isShiftHeld); break;
            case Key.Down: MoveCaret(IndexAboveOrBelow(1), isShiftHeld); break;
            case Key.Home: MoveCaret(Layout.GetLineRange(editor.Caret).First, isShiftHeld); break;
            case Key.End: MoveCaret(Layout.GetLineRange(editor.Caret).Last, isShiftHeld); break;
            case Key.Backspace when editor.Remove(editor.GetPrevious(editor.Caret)): OnTextChanged(); break;
            case Key.Delete when editor.Remove(editor.GetNext(editor.Caret)): OnTextChanged(); break;
            case Key.SelectAll: editor.SelectAll(); break;
            case Key.Copy or Key.Cut when editor.SelectedText is { Length: > 0 } selected:
                Clipboard = selected;
                if (key == Key.Cut && editor.Remove(editor.Caret)) OnTextChanged();
                break;
            case Key.Paste: InsertText(Clipboard); break;
            case Key.Enter when IsMultiline && AcceptsLineBreaks && isShiftHeld: InsertText("\n"); break;
            case Key.Enter:
                EndEdit();
                Confirmed?.Invoke();
                break;
            case Key.Back: EndEdit(); break;
        }
    }

    void InsertText(string text)
    {
        if (IsEditing && editor.Insert(text, MaxLength, IsMultiline && AcceptsLineBreaks)) OnTextChanged();
    }

    void OnTextChanged()
    {
        layout = null;
        blinkStart = Game.Clock.Real;
        Changed?.Invoke();
    }

    void MoveCaret(int index, bool extendSelection)
    {
        editor.MoveCaret(index, extendSelection);
        blinkStart = Game.Clock.Real;
    }

    int IndexAt(Vector2 canvasPoint) => Layout.CaretIndexAt(ToLocal(canvasPoint) - ScrollToCaret(TextArea));

    /// <summary>Returns the index above or below the caret, or the start or end of the text if there is no further line.</summary>
    int IndexAboveOrBelow(int lineOffset)
    {
        var height = Layout.LineHeightAt(editor.Caret);
        var target = Layout.CaretAt(editor.Caret) + new Vector2(0, (lineOffset + 0.5f) * height);
        return target.Y < 0 ? 0 : target.Y > Layout.Size.Y ? Text.Length : Layout.CaretIndexAt(target);
    }

    /// <summary>Scrolls to the caret while editing, otherwise to the start. Returns the upper left corner of the scrolled text.</summary>
    Vector2 ScrollToCaret(Rect textArea)
    {
        var caretTopLeft = IsEditing ? Layout.CaretAt(editor.Caret) : default;
        var caretBottomRight = new Vector2(caretTopLeft.X + CaretWidth, caretTopLeft.Y + Layout.LineHeightAt(editor.Caret));
        // The caret can be further to the right than the text, after spaces.
        var size = Vector2.Max(Layout.Size + new Vector2(CaretWidth, 0), caretBottomRight);
        scrollOffset = Vector2.Clamp(scrollOffset, caretBottomRight - textArea.Size, caretTopLeft);
        scrollOffset = Vector2.Clamp(scrollOffset, default, Vector2.Max(default, size - textArea.Size));
        return textArea.Position - scrollOffset + new Vector2(0, IsMultiline ? 0 : (textArea.Height - size.Y) / 2);
    }

    /// <summary>Returns the highlighted area of a selected character. At a line break, it is a narrow strip.</summary>
    Rect GetSelectionArea(int index, Vector2 origin)
    {
        Vector2 from = Layout.CaretAt(index), to = Layout.CaretAt(editor.GetNext(index));
        var width = from.Y == to.Y ? to.X - from.X : CaretWidth * 3;
        return new(origin.X + from.X + MathF.Min(0, width), origin.Y + from.Y, MathF.Abs(width), Layout.LineHeightAt(index));
    }

    void DrawPlaceholder(Painter painter, Rect textArea)
    {
        // Leaves room for the caret before the first letter.
        const float indent = 2 * CaretWidth;
        placeholderLayout ??= new(Placeholder, PlaceholderStyle, TextAlign.Left, IsMultiline ? textArea.Width - indent : 0);
        painter.DrawText(placeholderLayout,
            textArea.Position + new Vector2(indent, IsMultiline ? 0 : (textArea.Height - placeholderLayout.Size.Y) / 2), Tint);
    }
}
