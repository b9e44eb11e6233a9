using System.Globalization;
using System.Numerics;
using System.Text;

namespace Trillium.Engine;

/// <summary>Turns text into letters, word by word. No word is wider than the line.</summary>
sealed class Typesetter(string text, List<Passage> passages, TextStyle style, float lineWidth)
{
    readonly List<ShapedLetter> shaped = [];
    int passage;

    public List<Letter> Letters { get; } = new(text.Length);
    public List<Word> Words { get; } = [];

    public void Run()
    {
        var start = 0;
        while (start < text.Length)
        {
            var end = start;
            while (end < text.Length && text[end] is not (' ' or '\n')) end++;
            while (end < text.Length && text[end] == ' ') end++;
            var endsLine = end < text.Length && text[end] == '\n';
            SetWord(start, end, endsLine);
            start = endsLine ? end + 1 : end;
        }
        // What follows the last break is a line of its own, even when it is empty.
        if (Words.Count == 0 || Words[^1].EndsLine) SetWord(text.Length, text.Length, false);
    }

    void SetWord(int start, int end, bool endsLine)
    {
        var first = Letters.Count;
        var isRightToLeft = false;
        for (var at = start; at < end;)
        {
            while (passages[passage].End <= at) passage++;
            var face = FaceAt(at);
            var next = EndOfFace(face, at, Math.Min(end, passages[passage].End));
            shaped.Clear();
            isRightToLeft |= face.Shape(text, at, next, shaped);
            foreach (var letter in shaped) Add(face, letter, isRightToLeft);
            at = next;
        }

        float width = 0, ink = 0, size = 0;
        var from = start;
        for (var i = first; i < Letters.Count; i++)
        {
            var letter = Letters[i];
            var isSpace = text[letter.Character] == ' ';
            if (lineWidth > 0 && !isSpace && width > 0 && width + letter.Advance > lineWidth)
            {
                Words.Add(new(first..i, from..letter.Character, width, ink, size, isRightToLeft, false));
                (first, from, width) = (i, letter.Character, 0);
            }
            width += letter.Advance;
            if (!isSpace) ink = width;
            size = MathF.Max(size, letter.Size);
        }
        Words.Add(new(first..Letters.Count, from..end, width, ink, size == 0 ? style.Size : size, isRightToLeft, endsLine));
    }

    void Add(FontFace face, ShapedLetter letter, bool isRightToLeft)
    {
        var size = style.Size * passages[passage].Scale;
        var isSpace = char.IsWhiteSpace(text[letter.Character]);
        Letters.Add(new()
        {
            Character = letter.Character,
            IsRightToLeft = isRightToLeft,
            Body = isSpace ? null : face.Letter(letter.Glyph),
            // Rounded, so that texts of nearly the same size share their letters.
            Outline = isSpace || style.StrokeWidth == 0 ? null : face.Letter(letter.Glyph, MathF.Round(style.StrokeWidth / size, 2)),
            Color = passages[passage].Color,
            Size = size,
            Advance = letter.Advance * size,
            Foot = letter.Shift * size,
            Move = Matrix3x2.Identity,
        });
    }

    FontFace FaceAt(int at) => Fonts.For(Rune.TryGetRuneAt(text, at, out var rune) ? rune.Value : text[at], style.Weight);

    /// <summary>Marks stay with the letter they belong to, spaces with the word before them.</summary>
    int EndOfFace(FontFace face, int at, int end)
    {
        do
        {
            at += StringInfo.GetNextTextElementLength(text.AsSpan(at));
        }
        while (at < end && (text[at] == ' ' || FaceAt(at) == face));
        return Math.Min(at, end);
    }
}
