using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>Text broken into lines and placed letter by letter. Knows no window, so it measures in tests too.</summary>
public sealed class TextLayout
{
    /// <summary>The height of capitals, in shares of the font's size. They stand in the middle of their line.</summary>
    internal const float CapitalHeight = 0.714f;

    readonly List<Letter> letters;
    readonly List<Line> lines = [];
    Matrix3x2? lastPlace, formerPlace;

    /// <summary>Lays text out. It breaks at \n and &lt;br&gt;, and between words where a line would pass <paramref name="width"/> (0 = never);
    /// &lt;color=#RRGGBB&gt; and &lt;size=120%&gt; up to their closing tags change what they enclose.
    /// What players wrote is not <paramref name="marked"/>: it shows as it stands.</summary>
    public TextLayout(string text, TextStyle style, TextAlign align = TextAlign.Left, float width = 0, bool marked = true)
    {
        (Text, var passages) = marked ? Markup.Read(text) : (text, [new(0, text.Length, null, 1)]);
        Style = style;
        var shaper = new TextShaper(Text, passages, style, width);
        shaper.Run();
        letters = shaper.Letters;
        var words = CollectionsMarshal.AsSpan(shaper.Words);
        BreakLines(words, align == TextAlign.Center ? LineBreaks.Balance(words, width) : width);
        Align(align);
    }

    /// <summary>The text without its tags; carets count its characters.</summary>
    public string Text { get; }
    public TextStyle Style { get; }

    /// <summary>The widest line and the height of all. Lines are aligned with each other within it.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>How far below the upper edge the first line's letters stand.</summary>
    public float Baseline => lines[0].Baseline;

    internal ReadOnlySpan<Letter> Letters => CollectionsMarshal.AsSpan(letters);

    /// <summary>Moves each letter about the middle of its foot, for curved titles; that point is told.</summary>
    public void Bend(Func<Vector2, Matrix3x2> move)
    {
        foreach (ref var letter in CollectionsMarshal.AsSpan(letters))
        {
            var half = new Vector2(letter.Advance / 2, 0);
            letter.Move = Matrix3x2.CreateTranslation(-half) * move(letter.Foot + half) * Matrix3x2.CreateTranslation(half);
        }
    }

    /// <summary>Gives up the end of a single line that is wider than this: "…" stands there, at the left where one reads leftward.</summary>
    internal void Cut(float width)
    {
        var end = new TextLayout("…", Style);
        var kept = StringInfo.ParseCombiningCharacters(Text)
            .Last(start => start == 0 || letters.Where(letter => letter.Character < start).Sum(letter => letter.Advance) + end.Size.X <= width);
        kept = Text.AsSpan(0, kept).TrimEnd().Length;
        letters.RemoveAll(letter => letter.Character >= kept);

        bool Has(TextDirection direction) => letters.Exists(letter => letter.TextDirection == direction);
        var isLeftward = Has(TextDirection.Leftward) && !Has(TextDirection.Rightward);
        var shift = isLeftward ? end.Size.X - letters.Min(letter => letter.Foot.X) : 0;
        foreach (ref var letter in CollectionsMarshal.AsSpan(letters)) letter.Foot += new Vector2(shift, 0);
        var place = isLeftward || letters.Count == 0 ? 0 : letters.Max(letter => letter.Foot.X + letter.Advance);
        letters.AddRange(end.letters.Select(letter => letter with { Foot = letter.Foot + new Vector2(place, 0) }));
        Size = new(letters.Max(letter => letter.Foot.X + letter.Advance), Size.Y);
    }

    /// <summary>The upper end of the caret before a character; the caret is as long as <see cref="LineHeightAt"/> tells.</summary>
    public Vector2 CaretAt(int character)
    {
        var line = LineOf(character);
        foreach (var letter in Letters[line.Letters])
            if (letter.Character == character)
                return new(letter.Foot.X + (letter.TextDirection == TextDirection.Leftward ? letter.Advance : 0), line.Top);
        return new(line.Left + (character > line.Start ? line.Width : 0), line.Top);
    }

    public float LineHeightAt(int character) => LineOf(character).Height;

    /// <summary>The character before which a caret stands closest to a point. Never splits what is read as one character.</summary>
    public int CharacterAt(Vector2 point)
    {
        var line = lines.Find(line => point.Y < line.Top + line.Height);
        if (line == default) line = lines[^1];
        var best = line.Start;
        var distance = float.MaxValue;
        for (var at = line.Start; at <= line.End; at += Math.Max(1, StringInfo.GetNextTextElementLength(Text.AsSpan(at))))
        {
            var away = MathF.Abs(CaretAt(at).X - point.X);
            if (away < distance) (best, distance) = (at, away);
        }
        return best;
    }

    /// <summary>Whether it is drawn where it was drawn the last two times: what moves slowly may stand still every second time.</summary>
    internal bool RestsAt(Matrix3x2 place)
    {
        var rests = lastPlace is null || (lastPlace == place && formerPlace == place);
        (formerPlace, lastPlace) = (lastPlace ?? place, place);
        return rests;
    }

    /// <summary>All letters as one shape, for drawings that hold text.</summary>
    internal SKPath Outline(Vector2 origin)
    {
        using var shape = new SKPathBuilder();
        foreach (var letter in Letters)
        {
            if (letter.Body is null) continue;
            using var outline = letter.Body.Outline();
            var foot = origin + letter.Foot;
            shape.AddPath(outline, SKMatrix.CreateScaleTranslation(letter.Size, letter.Size, foot.X, foot.Y));
        }
        return shape.Detach();
    }

    Line LineOf(int character) => lines.FindLast(line => line.Start <= character);

    void BreakLines(ReadOnlySpan<Word> words, float width)
    {
        var start = 0;
        for (var first = 0; first < words.Length;)
        {
            var next = LineBreaks.After(words, first, width);
            float lineWidth = 0, ink = 0, size = 0;
            foreach (ref readonly var word in words[first..next])
            {
                lineWidth += word.Width;
                if (!word.IsSpace) ink = lineWidth;
                size = MathF.Max(size, word.Size);
            }

            var (height, last) = (size * Style.LineHeight, words[next - 1]);
            var line = new Line(start, last.End, words[first].Letters.Start..last.Letters.End,
                Size.Y, height, Size.Y + (height + size * CapitalHeight) / 2, lineWidth, ink);
            lines.Add(line);
            Place(words[first..next], line.Baseline);
            Size = new(MathF.Max(Size.X, ink), Size.Y + height);
            first = next;
            start = last.EndsLine ? last.End + 1 : last.End;
        }
    }

    /// <summary>Sets the words of a line side by side. Neighbours that read leftward stand in that order, with the numbers between them.</summary>
    void Place(ReadOnlySpan<Word> words, float baseline)
    {
        float x = 0;
        for (var i = 0; i < words.Length;)
        {
            var end = i + 1;
            if (words[i].TextDirection == TextDirection.Leftward)
                for (var next = end; next < words.Length && words[next].TextDirection != TextDirection.Rightward; next++)
                    if (words[next].TextDirection == TextDirection.Leftward) end = next + 1;
            for (var back = end - 1; back >= i; back--)
            {
                foreach (ref var letter in CollectionsMarshal.AsSpan(letters)[words[back].Letters])
                {
                    letter.Foot += new Vector2(x, baseline);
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
            line.Left = (Size.X - line.Ink) * (align == TextAlign.Center ? 0.5f : 1);
            foreach (ref var letter in all[line.Letters]) letter.Foot += new Vector2(line.Left, 0);
        }
    }
}
