using System.Globalization;
using System.Text;

namespace Trillium.Engine;

/// <summary>A text that is being written: its caret, its selection and its limit. Never splits what is read as one character.</summary>
sealed class Writing
{
    public string Text { get; private set; } = "";

    /// <summary>Where the next character goes.</summary>
    public int Caret { get; private set; }

    /// <summary>The other end of the selection; at the caret while nothing is selected.</summary>
    public int Mark { get; private set; }

    public int Start => Math.Min(Caret, Mark);
    public int End => Math.Max(Caret, Mark);
    public string Selected => Text[Start..End];

    public void Set(string text)
    {
        Text = text;
        Caret = Mark = text.Length;
    }

    /// <summary>Goes to a place and selects what lies between if it <paramref name="selects"/>.</summary>
    public void GoTo(int place, bool selects)
    {
        Caret = Math.Clamp(place, 0, Text.Length);
        if (!selects) Mark = Caret;
    }

    public void SelectAll() => (Mark, Caret) = (0, Text.Length);

    /// <summary>The place one character further.</summary>
    public int After(int place) => place < Text.Length ? place + StringInfo.GetNextTextElementLength(Text.AsSpan(place)) : place;

    /// <summary>The place one character back.</summary>
    public int Before(int place)
    {
        var before = 0;
        for (var at = 0; at < place; at = After(at)) before = at;
        return before;
    }

    /// <summary>Puts text in the place of the selection, as much of it as the limit allows; tells whether anything changed.</summary>
    public bool Insert(string added, int limit, bool hasLines)
    {
        var clean = Clean(added, hasLines);
        var room = limit - (Text.Length - (End - Start));
        var length = 0;
        while (length < clean.Length)
        {
            var next = length + StringInfo.GetNextTextElementLength(clean.AsSpan(length));
            if (next > room) break;
            length = next;
        }
        if (length == 0) return false;
        Replace(clean[..length]);
        return true;
    }

    /// <summary>Removes the selection, or else what lies between the caret and another place.</summary>
    public bool Remove(int otherEnd)
    {
        if (Start == End) Mark = otherEnd;
        if (Start == End) return false;
        Replace("");
        return true;
    }

    void Replace(string added)
    {
        var start = Start;
        Text = Text[..start] + added + Text[End..];
        Caret = Mark = start + added.Length;
    }

    static string Clean(string text, bool hasLines)
    {
        var clean = new StringBuilder(text.Length);
        foreach (var character in text.ReplaceLineEndings("\n"))
        {
            if (character == '\n') clean.Append(hasLines ? '\n' : ' ');
            else if (character == '\t') clean.Append(' ');
            else if (!char.IsControl(character)) clean.Append(character);
        }
        return clean.ToString();
    }
}
