using System.Globalization;
using System.Text;

namespace Trillium.Engine;

/// <summary>A text being edited, with its caret and selection.</summary>
sealed class TextEditor
{
    public string Text { get; private set; } = "";

    /// <summary>The index in the text at which the caret stands.</summary>
    public int Caret { get; private set; }

    /// <summary>The end of the selection opposite the caret. Equals <see cref="Caret"/> if nothing is selected.</summary>
    public int SelectionAnchor { get; private set; }

    /// <summary>The start of the selection. Equals the caret if nothing is selected.</summary>
    public int SelectionStart => Math.Min(Caret, SelectionAnchor);
    public int SelectionEnd => Math.Max(Caret, SelectionAnchor);
    public bool HasSelection => SelectionStart < SelectionEnd;
    public string SelectedText => Text[SelectionStart..SelectionEnd];

    public void SetText(string text)
    {
        Text = text;
        Caret = SelectionAnchor = text.Length;
    }

    /// <summary>Moves the caret. Extends the selection up to it, or clears the selection.</summary>
    public void MoveCaret(int index, bool extendSelection)
    {
        Caret = Math.Clamp(index, 0, Text.Length);
        if (!extendSelection) SelectionAnchor = Caret;
    }

    public void SelectAll() => (SelectionAnchor, Caret) = (0, Text.Length);

    /// <summary>Selects the word around the caret.</summary>
    public void SelectWord()
    {
        while (SelectionAnchor > 0 && !char.IsWhiteSpace(Text[SelectionAnchor - 1])) SelectionAnchor--;
        while (Caret < Text.Length && !char.IsWhiteSpace(Text[Caret])) Caret++;
    }

    /// <summary>Returns the end of the text element that begins at this index.</summary>
    public int GetNext(int index) => index < Text.Length ? index + StringInfo.GetNextTextElementLength(Text.AsSpan(index)) : index;

    /// <summary>Returns the start of the text element before this index.</summary>
    public int GetPrevious(int index)
    {
        var previous = 0;
        for (var elementStart = 0; elementStart < index; elementStart = GetNext(elementStart)) previous = elementStart;
        return previous;
    }

    /// <summary>Replaces the selection with as much of the text as fits. Returns whether anything was inserted.</summary>
    public bool Insert(string inserted, int maxLength, bool isMultiline)
    {
        var clean = RemoveControlCharacters(inserted, isMultiline);
        var available = maxLength - (Text.Length - (SelectionEnd - SelectionStart));
        var fittingLength = 0;
        while (fittingLength < clean.Length)
        {
            var next = fittingLength + StringInfo.GetNextTextElementLength(clean.AsSpan(fittingLength));
            if (next > available) break;
            fittingLength = next;
        }
        if (fittingLength == 0) return false;
        Replace(clean[..fittingLength]);
        return true;
    }

    /// <summary>Removes the selection or, if there is none, the text between the caret and <paramref name="otherEnd"/>.</summary>
    public bool Remove(int otherEnd)
    {
        if (!HasSelection) SelectionAnchor = otherEnd;
        if (!HasSelection) return false;
        Replace("");
        return true;
    }

    void Replace(string newText)
    {
        var start = SelectionStart;
        Text = Text[..start] + newText + Text[SelectionEnd..];
        Caret = SelectionAnchor = start + newText.Length;
    }

    static string RemoveControlCharacters(string text, bool isMultiline)
    {
        var clean = new StringBuilder(text.Length);
        foreach (var character in text.ReplaceLineEndings("\n"))
        {
            if (character == '\n') clean.Append(isMultiline ? '\n' : ' ');
            else if (character == '\t') clean.Append(' ');
            else if (!char.IsControl(character)) clean.Append(character);
        }
        return clean.ToString();
    }
}
