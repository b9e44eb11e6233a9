using System.Globalization;
using System.Numerics;
using System.Text;

namespace Trillium.Engine;

/// <summary>Converts text to letters, word by word. Splits words that are wider than the line.</summary>
sealed class TextShaper(string text, List<TextRun> runs, TextStyle style, float lineWidth)
{
    readonly List<ShapedLetter> shapedLetters = [];
    int runIndex;

    public List<Letter> Letters { get; } = new(text.Length);
    public List<Word> Words { get; } = [];

    public void ShapeText()
    {
        for (var start = 0; start < text.Length;)
        {
            var end = text.AsSpan(start).IndexOfAny(' ', '\n') is var wordLength and >= 0 ? start + wordLength : text.Length;
            if (end == start) end += text.AsSpan(start).IndexOfAnyExcept(' ') is var spaces and >= 0 ? spaces : text.Length - start;
            var endsLine = end < text.Length && text[end] == '\n';
            AddWord(start, end, endsLine);
            start = endsLine ? end + 1 : end;
        }
        // The text after the last line break is a line, even if it is empty.
        if (Words.Count == 0 || Words[^1].BreaksLine) AddWord(text.Length, text.Length, false);
    }

    void AddWord(int start, int end, bool endsLine)
    {
        var firstLetter = Letters.Count;
        var direction = TextDirection.Neutral;
        for (var partStart = start; partStart < end;)
        {
            while (runs[runIndex].End <= partStart) runIndex++;
            var face = GetFontAt(partStart);
            var partEnd = FindEndOfFont(face, partStart, Math.Min(end, runs[runIndex].End));
            shapedLetters.Clear();
            var partDirection = face.Shape(text, partStart, partEnd, shapedLetters);
            if (direction == TextDirection.Neutral) direction = partDirection;
            foreach (var letter in shapedLetters) Letters.Add(CreateLetter(face, letter, partDirection));
            partStart = partEnd;
        }

        var isSpace = start < end && text[start] == ' ';
        float width = 0, maxLetterSize = 0;
        // Letters are in visual order: a right-to-left word begins with the last one.
        ReverseIfRightToLeft(Letters.Count);
        for (var i = firstLetter; i < Letters.Count; i++)
        {
            var letter = Letters[i];
            if (lineWidth > 0 && !isSpace && width > 0 && width + letter.Advance > lineWidth)
            {
                var (endLetter, partWidth) = direction == TextDirection.RightToLeft ? (i, width) : FindBreak(i, width);
                ReverseIfRightToLeft(endLetter);
                Words.Add(new(firstLetter..endLetter, Letters[endLetter].CharacterIndex, partWidth, maxLetterSize, direction, false, false));
                (firstLetter, width) = (endLetter, width - partWidth);
            }
            width += letter.Advance;
            maxLetterSize = MathF.Max(maxLetterSize, letter.Size);
        }
        ReverseIfRightToLeft(Letters.Count);
        Words.Add(new(firstLetter..Letters.Count, end, width, maxLetterSize == 0 ? style.Size : maxLetterSize, direction, isSpace, endsLine));

        void ReverseIfRightToLeft(int endLetter)
        {
            if (direction == TextDirection.RightToLeft) Letters.Reverse(firstLetter, endLetter - firstLetter);
        }
    }

    /// <summary>Returns where to break a word that is too wide, and the width up to there. Names in a long path stay whole if possible.</summary>
    /// <param name="end">Index of the first letter that does not fit. <paramref name="width"/> is the width of those that do.</param>
    (int End, float Width) FindBreak(int end, float width)
    {
        var partWidth = width;
        for (var i = end; partWidth > lineWidth / 2; partWidth -= Letters[--i].Advance)
            if (text[Letters[i - 1].CharacterIndex] is '/' or '\\') return (i, partWidth);
        return (end, width);
    }

    Letter CreateLetter(FontFace face, ShapedLetter letter, TextDirection direction)
    {
        var size = style.Size * runs[runIndex].Scale;
        // Rounded, so that texts of similar size can share the textures of their letters.
        var strokeWidth = MathF.Round(style.StrokeWidth / size, 2);
        var isSpace = char.IsWhiteSpace(text[letter.CharacterIndex]);
        return new()
        {
            CharacterIndex = letter.CharacterIndex,
            TextDirection = direction,
            Body = isSpace ? null : face.GetLetter(letter.Glyph),
            StrokedBody = isSpace || face.IsColored || style.StrokeWidth == 0 ? null : face.GetLetter(letter.Glyph, strokeWidth),
            Color = face.IsColored ? Color.White : runs[runIndex].Color,
            Size = size,
            Advance = letter.Advance * size,
            Origin = letter.Offset * size,
            Transform = Matrix3x2.Identity,
        };
    }

    FontFace GetFontAt(int index) => Fonts.Find(Rune.TryGetRuneAt(text, index, out var rune) ? rune.Value : text[index], style.Weight);

    /// <summary>Returns the index at which another font is needed, or <paramref name="end"/>.</summary>
    int FindEndOfFont(FontFace face, int index, int end)
    {
        do
        {
            index += StringInfo.GetNextTextElementLength(text.AsSpan(index));
        }
        while (index < end && GetFontAt(index) == face);
        return Math.Min(index, end);
    }
}
