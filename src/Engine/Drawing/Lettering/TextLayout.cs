using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>Text broken into lines, with a position for each letter. Needs no window.</summary>
public sealed class TextLayout
{
    /// <summary>The height of capital letters, relative to the font size.</summary>
    internal const float CapitalHeight = 0.714f;

    readonly List<Letter> letters;
    readonly List<Line> lines = [];
    Matrix3x2? previousTransform, secondPreviousTransform;

    /// <summary>Breaks lines that are longer than <paramref name="width"/>, unless that is 0. Set <paramref name="hasMarkup"/> to false for text
    /// written by players.</summary>
    public TextLayout(string text, TextStyle style, TextAlign align = TextAlign.Left, float width = 0, bool hasMarkup = true)
    {
        (Text, var runs) = hasMarkup ? Markup.Read(text) : (text, [new(0, text.Length, null, 1)]);
        Style = style;
        var shaper = new TextShaper(Text, runs, style, width);
        shaper.ShapeText();
        letters = shaper.Letters;
        var words = CollectionsMarshal.AsSpan(shaper.Words);
        BreakLines(words, align == TextAlign.Center ? LineBreaks.GetBalancedWidth(words, width) : width);
        Align(align);
    }

    /// <summary>The text without tags. Caret positions are indices of its characters.</summary>
    public string Text { get; }
    public TextStyle Style { get; }

    /// <summary>The width of the widest line, without trailing spaces, and the height of all lines.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>The distance from the top to the baseline of the first line.</summary>
    public float Baseline => lines[0].Baseline;

    internal ReadOnlySpan<Letter> Letters => CollectionsMarshal.AsSpan(letters);

    /// <summary>Transforms each letter, for curved titles. <paramref name="getTransform"/> receives the middle of the letter on the baseline: the
    /// origin of the transformation.</summary>
    public void Bend(Func<Vector2, Matrix3x2> getTransform)
    {
        foreach (ref var letter in CollectionsMarshal.AsSpan(letters))
        {
            var middle = new Vector2(letter.Advance / 2, 0);
            letter.Transform = Matrix3x2.CreateTranslation(-middle) * getTransform(letter.Origin + middle) * Matrix3x2.CreateTranslation(middle);
        }
    }

    /// <summary>Truncates a single line to this width, and adds "…". Call it only if the line is wider.</summary>
    internal void Truncate(float width)
    {
        var ellipsis = new TextLayout("…", Style);
        var keptLength = StringInfo.ParseCombiningCharacters(Text)
            .Last(start => start == 0
                || letters.Where(letter => letter.CharacterIndex < start).Sum(letter => letter.Advance) + ellipsis.Size.X <= width);
        keptLength = Text.AsSpan(0, keptLength).TrimEnd().Length;
        letters.RemoveAll(letter => letter.CharacterIndex >= keptLength);

        bool HasDirection(TextDirection direction) => letters.Exists(letter => letter.TextDirection == direction);
        var isRightToLeft = HasDirection(TextDirection.RightToLeft) && !HasDirection(TextDirection.LeftToRight);
        var shift = isRightToLeft ? ellipsis.Size.X - letters.Min(letter => letter.Origin.X) : 0;
        foreach (ref var letter in CollectionsMarshal.AsSpan(letters)) letter.Origin += new Vector2(shift, 0);
        var ellipsisX = isRightToLeft || letters.Count == 0 ? 0 : letters.Max(letter => letter.Origin.X + letter.Advance);
        letters.AddRange(ellipsis.letters.Select(letter => letter with { Origin = letter.Origin + new Vector2(ellipsisX, 0) }));
        Size = new(letters.Max(letter => letter.Origin.X + letter.Advance), Size.Y);
    }

    /// <summary>Returns the upper end of the caret before a character. The caret's height is <see cref="LineHeightAt"/>.</summary>
    public Vector2 CaretAt(int characterIndex)
    {
        var line = FindLine(characterIndex);
        var (closestIndex, left, right, isRightToLeft) = (-1, line.Left, line.Left, false);
        foreach (var letter in Letters[line.LetterRange])
        {
            if (letter.CharacterIndex > characterIndex || letter.CharacterIndex < closestIndex) continue;
            // A character with marks has several letters.
            if (letter.CharacterIndex > closestIndex) (closestIndex, left, right) = (letter.CharacterIndex, float.MaxValue, float.MinValue);
            (left, right) = (MathF.Min(left, letter.Origin.X), MathF.Max(right, letter.Origin.X + letter.Advance));
            isRightToLeft = letter.TextDirection == TextDirection.RightToLeft;
        }
        // At the end of the line and within a ligature, no letter has this index: the caret is after the letter before.
        return new((closestIndex == characterIndex) == isRightToLeft ? right : left, line.Top);
    }

    public float LineHeightAt(int characterIndex) => FindLine(characterIndex).Height;

    /// <summary>Returns the first and the last caret index on the line of a character.</summary>
    public (int First, int Last) GetLineRange(int characterIndex)
    {
        var line = FindLine(characterIndex);
        // If the text wraps, the caret after the last character is on the next line.
        return (line.Start, FindLine(line.End) == line ? line.End : letters[line.LetterRange].Max(letter => letter.CharacterIndex));
    }

    /// <summary>Returns the caret index closest to a point. Never splits a text element, such as an emoji.</summary>
    public int CaretIndexAt(Vector2 point)
    {
        var line = lines.Find(line => point.Y < line.Top + line.Height);
        if (line == default) line = lines[^1];
        var closestIndex = line.Start;
        var minDistance = float.MaxValue;
        for (var index = line.Start; index <= line.End; index += Math.Max(1, StringInfo.GetNextTextElementLength(Text.AsSpan(index))))
        {
            var distanceHere = MathF.Abs(CaretAt(index).X - point.X);
            if (distanceHere < minDistance) (closestIndex, minDistance) = (index, distanceHere);
        }
        return closestIndex;
    }

    /// <summary>Records the text's transformation. Returns whether the text is new or has not moved for two frames: slow animations move it only in
    /// every second one.</summary>
    internal bool RecordTransform(Matrix3x2 transform)
    {
        var isAtRest = previousTransform is null || (previousTransform == transform && secondPreviousTransform == transform);
        (secondPreviousTransform, previousTransform) = (previousTransform ?? transform, transform);
        return isAtRest;
    }

    /// <summary>Returns the outline of all letters, for text in SVG files.</summary>
    internal SKPath GetOutline(Vector2 origin)
    {
        using var shape = new SKPathBuilder();
        foreach (var letter in Letters)
        {
            if (letter.Body is null) continue;
            using var outline = letter.Body.GetOutline();
            var letterOrigin = origin + letter.Origin;
            shape.AddPath(outline, SKMatrix.CreateScaleTranslation(letter.Size, letter.Size, letterOrigin.X, letterOrigin.Y));
        }
        return shape.Detach();
    }

    Line FindLine(int characterIndex) => lines.FindLast(line => line.Start <= characterIndex);

    void BreakLines(ReadOnlySpan<Word> words, float width)
    {
        var start = 0;
        for (var first = 0; first < words.Length;)
        {
            var next = LineBreaks.FindNextLine(words, first, width);
            float lineWidth = 0, visibleWidth = 0, fontSize = 0;
            foreach (ref readonly var word in words[first..next])
            {
                lineWidth += word.Width;
                if (!word.IsSpace) visibleWidth = lineWidth;
                fontSize = MathF.Max(fontSize, word.Size);
            }

            var (height, last) = (fontSize * Style.LineHeight, words[next - 1]);
            var line = new Line(start, last.End, words[first].LetterRange.Start..last.LetterRange.End,
                Size.Y, height, Size.Y + (height + fontSize * CapitalHeight) / 2, visibleWidth);
            lines.Add(line);
            PlaceWords(words[first..next], line.Baseline);
            Size = new(MathF.Max(Size.X, visibleWidth), Size.Y + height);
            first = next;
            start = last.BreaksLine ? last.End + 1 : last.End;
        }
    }

    /// <summary>Places the words of a line side by side, right-to-left text in reverse order.</summary>
    void PlaceWords(ReadOnlySpan<Word> words, float baseline)
    {
        float x = 0;
        for (var i = 0; i < words.Length;)
        {
            var end = i + 1;
            if (words[i].TextDirection == TextDirection.RightToLeft)
                for (var next = end; next < words.Length && words[next].TextDirection != TextDirection.LeftToRight; next++)
                    if (words[next].TextDirection == TextDirection.RightToLeft) end = next + 1;
            for (var index = end - 1; index >= i; index--)
            {
                foreach (ref var letter in CollectionsMarshal.AsSpan(letters)[words[index].LetterRange])
                {
                    letter.Origin += new Vector2(x, baseline);
                    x += letter.Advance;
                }
            }
            i = end;
        }
    }

    void Align(TextAlign align)
    {
        if (align == TextAlign.Left) return;
        var all = CollectionsMarshal.AsSpan(letters);
        foreach (ref var line in CollectionsMarshal.AsSpan(lines))
        {
            line.Left = (Size.X - line.VisibleWidth) * (align == TextAlign.Center ? 0.5f : 1);
            foreach (ref var letter in all[line.LetterRange]) letter.Origin += new Vector2(line.Left, 0);
        }
    }
}
