using System.Globalization;
using System.Numerics;
using System.Text;

namespace Trillium.Engine;

/// <summary>Turns text into letters, word by word. No word is wider than the line.</summary>
sealed class TextShaper(string text, List<TextRun> passages, TextStyle style, float lineWidth)
{
    readonly List<ShapedLetter> shaped = [];
    int passage;

    public List<Letter> Letters { get; } = new(text.Length);
    public List<Word> Words { get; } = [];

    public void Run()
    {
        for (var start = 0; start < text.Length;)
        {
            var end = text.AsSpan(start).IndexOfAny(' ', '\n') is var found and >= 0 ? start + found : text.Length;
            if (end == start) end += text.AsSpan(start).IndexOfAnyExcept(' ') is var spaces and >= 0 ? spaces : text.Length - start;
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
        var reading = TextDirection.Either;
        for (var at = start; at < end;)
        {
            while (passages[passage].End <= at) passage++;
            var face = FaceAt(at);
            var next = EndOfFace(face, at, Math.Min(end, passages[passage].End));
            shaped.Clear();
            var own = face.Shape(text, at, next, shaped);
            if (reading == TextDirection.Either) reading = own;
            foreach (var letter in shaped) Letters.Add(Set(face, letter, own));
            at = next;
        }

        var isSpace = start < end && text[start] == ' ';
        float width = 0, size = 0;
        for (var i = first; i < Letters.Count; i++)
        {
            var letter = Letters[i];
            if (lineWidth > 0 && !isSpace && width > 0 && width + letter.Advance > lineWidth)
            {
                Words.Add(new(first..i, letter.Character, width, size, reading, false, false));
                (first, width) = (i, 0);
            }
            width += letter.Advance;
            size = MathF.Max(size, letter.Size);
        }
        Words.Add(new(first..Letters.Count, end, width, size == 0 ? style.Size : size, reading, isSpace, endsLine));
    }

    Letter Set(FontFace face, ShapedLetter letter, TextDirection reading)
    {
        var size = style.Size * passages[passage].Scale;
        // Rounded, so that texts of nearly the same size share their letters.
        var stroke = MathF.Round(style.StrokeWidth / size, 2);
        var isSpace = char.IsWhiteSpace(text[letter.Character]);
        return new()
        {
            Character = letter.Character,
            TextDirection = reading,
            Body = isSpace ? null : face.Letter(letter.Glyph),
            Outline = isSpace || face.IsColored || style.StrokeWidth == 0 ? null : face.Letter(letter.Glyph, stroke),
            Color = face.IsColored ? Color.White : passages[passage].Color,
            Size = size,
            Advance = letter.Advance * size,
            Foot = letter.Shift * size,
            Move = Matrix3x2.Identity,
        };
    }

    FontFace FaceAt(int at) => Fonts.For(Rune.TryGetRuneAt(text, at, out var rune) ? rune.Value : text[at], style.Weight);

    /// <summary>Marks stay with the letter they belong to.</summary>
    int EndOfFace(FontFace face, int at, int end)
    {
        do
        {
            at += StringInfo.GetNextTextElementLength(text.AsSpan(at));
        }
        while (at < end && FaceAt(at) == face);
        return Math.Min(at, end);
    }
}
