using System.Numerics;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class TextLayoutTests
{
    static readonly TextStyle style = new() { Size = 40, LineHeight = 1.25f };

    static float WidthOf(string text) => new TextLayout(text, style).Size.X;

    [Theory]
    [InlineData("one two three", 0, 1)]
    [InlineData("one\ntwo<br>three\n", 0, 4)]
    [InlineData("one two three", 1, 11)]
    [InlineData("", 100, 1)]
    public void Lines_break_at_line_breaks_and_at_the_width(string text, float width, int lineCount) =>
        Assert.Equal(lineCount * 50, new TextLayout(text, style, width: width).Size.Y, 0.01);

    [Fact]
    public void Lines_break_between_words_and_drop_the_space()
    {
        var twoLines = new TextLayout("acorn  bluebell", style, width: WidthOf("bluebell") + 1);
        Assert.Equal(new Vector2(WidthOf("bluebell"), 100), twoLines.Size);
        var oneLine = new TextLayout("acorn bluebell", style, width: WidthOf("acorn bluebell") + 1);
        Assert.Equal(50, oneLine.Size.Y);
    }

    [Fact]
    public void Long_path_breaks_after_a_slash()
    {
        var layout = new TextLayout("/home/anna/games", style, width: WidthOf("/home/anna/gam"));
        Assert.Equal("games".Length, layout.Letters.ToArray().Count(letter => letter.Origin.Y > layout.Letters[0].Origin.Y));
    }

    [Fact]
    public void Centred_text_is_divided_into_lines_of_similar_length()
    {
        const string text = "one two six ten";
        var width = WidthOf("one two six ") + 1;
        Assert.Equal(WidthOf("one two six"), new TextLayout(text, style, width: width).Size.X, 0.01);
        Assert.Equal(new Vector2(MathF.Max(WidthOf("one two"), WidthOf("six ten")), 100), new TextLayout(text, style, TextAlign.Center, width).Size);
    }

    [Fact]
    public void Tags_format_only_the_text_they_enclose()
    {
        var layout = new TextLayout("a<color=#ff0000>b<size=200%>c</size></color>d < e", style);
        var letters = layout.Letters.ToArray();
        Assert.Equal("abcd < e", layout.Text);
        Assert.Equal([null, "#FF0000", "#FF0000", null], letters[..4].Select(letter => letter.Color));
        Assert.Equal([40, 40, 80, 40], letters[..4].Select(letter => letter.Size));
        Assert.Equal(100, layout.Size.Y);
    }

    [Fact]
    public void Tags_in_text_without_markup_are_shown_as_text()
    {
        const string name = "<size=900%>me";
        Assert.Equal(name, new TextLayout(name, style, hasMarkup: false).Text);
    }

    [Theory]
    [InlineData("Bartholomäus Wolkenstein-Himmelreich", false)]
    [InlineData("עברית היא שפה יפה מאוד", true)]
    [InlineData("محمد عبد الرحمن محمد عبد الرحمن", true)]
    public void Cut_line_ends_with_an_ellipsis_on_the_correct_side_in_both_reading_directions(string text, bool isRightToLeft)
    {
        var layout = new TextLayout(text, style);
        var (fullWidth, letterCount) = (layout.Size.X, layout.Letters.Length);
        layout.Truncate(fullWidth / 2);
        Assert.InRange(layout.Size.X, fullWidth / 2 - style.Size * 1.5f, fullWidth / 2 + 0.01f);
        Assert.InRange(layout.Letters.Length, 3, letterCount - 1);
        var ellipsisX = layout.Letters[^1].Origin.X;
        foreach (var letter in layout.Letters[..^1]) Assert.True(letter.Origin.X > ellipsisX == isRightToLeft);
    }

    [Fact]
    public void Lines_are_aligned_with_each_other()
    {
        var gap = WidthOf("bluebell") - WidthOf("oak");
        foreach (var (align, left) in new[] { (TextAlign.Left, 0), (TextAlign.Center, gap / 2), (TextAlign.Right, gap) })
            Assert.Equal(left, new TextLayout("oak\nbluebell", style, align).CaretAt(0).X, 0.01);
    }

    [Fact]
    public void Carets_lie_between_characters_and_map_back_to_them()
    {
        // No caret lies inside a letter with a combining mark or an emoji of two UTF-16 code units.
        const string written = "ab e\u0301\U0001F338c\nd";
        var layout = new TextLayout(written, style);
        Assert.Equal(Vector2.Zero, layout.CaretAt(0));
        Assert.Equal(WidthOf("ab e") - WidthOf("e"), layout.CaretAt(3).X, 0.01);
        Assert.Equal(new Vector2(0, 50), layout.CaretAt(9));
        foreach (var characterIndex in new[] { 0, 1, 2, 3, 5, 7, 8, 9, 10 })
            Assert.Equal(characterIndex, layout.CaretIndexAt(layout.CaretAt(characterIndex) + new Vector2(1, 10)));
        Assert.Equal(10, layout.CaretIndexAt(new(1000, 1000)));
    }

    [Fact]
    public void Right_to_left_words_are_ordered_correctly_within_a_line()
    {
        var layout = new TextLayout("x \u05d0\u05d1 12 \u05d2 y", style);
        var visualOrder = layout.Letters.ToArray().OrderBy(letter => letter.Origin.X).Select(letter => layout.Text[letter.CharacterIndex]);
        Assert.Equal("x \u05d2 12 \u05d1\u05d0 y", string.Concat(visualOrder));
    }

    [Fact]
    public void Carets_in_a_right_to_left_word_move_from_its_right_end_to_its_left_end()
    {
        var layout = new TextLayout("שלום", style);
        var carets = Enumerable.Range(0, 5).Select(characterIndex => layout.CaretAt(characterIndex).X).ToList();
        Assert.Equal(carets.OrderDescending(), carets);
        Assert.Equal((layout.Size.X, 0), (carets[0], carets[^1]));
    }

    [Fact]
    public void Right_to_left_word_wider_than_the_line_begins_on_the_first_line()
    {
        const string word = "אבגדהוזחטיכל";
        var layout = new TextLayout(word, style, width: WidthOf(word) / 2);
        var readingOrder = layout.Letters.ToArray().OrderBy(letter => letter.Origin.Y).ThenByDescending(letter => letter.Origin.X);
        Assert.Equal(word, string.Concat(readingOrder.Select(letter => word[letter.CharacterIndex])));
    }

    [Fact]
    public void Letters_on_a_curve_rotate_about_the_middle_of_their_baseline()
    {
        var layout = new TextLayout("m", style);
        var middle = new Vector2(layout.Size.X / 2, layout.Baseline);
        Vector2 rotationCenter = default;
        layout.Bend(point =>
        {
            rotationCenter = point;
            return Matrix3x2.CreateRotation(MathF.PI / 2);
        });
        Assert.Equal(middle, rotationCenter);
        var start = layout.Letters[0].Origin + Vector2.Transform(Vector2.Zero, layout.Letters[0].Transform);
        Assert.True(Vector2.Distance(middle - new Vector2(0, middle.X), start) < 0.01f);
    }
}
