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
    public void Lines_break_where_they_must(string text, float width, int lines) =>
        Assert.Equal(lines * 50, new TextLayout(text, style, width: width).Size.Y, 0.01);

    [Fact]
    public void Lines_break_between_words_and_drop_the_space()
    {
        var two = new TextLayout("acorn  bluebell", style, width: WidthOf("bluebell") + 1);
        Assert.Equal(new Vector2(WidthOf("bluebell"), 100), two.Size);
        var whole = new TextLayout("acorn bluebell", style, width: WidthOf("acorn bluebell") + 1);
        Assert.Equal(50, whole.Size.Y);
    }

    [Fact]
    public void Centred_lines_share_their_words_evenly()
    {
        const string text = "one two six ten";
        var width = WidthOf("one two six ") + 1;
        Assert.Equal(WidthOf("one two six"), new TextLayout(text, style, width: width).Size.X, 0.01);
        Assert.Equal(new Vector2(MathF.Max(WidthOf("one two"), WidthOf("six ten")), 100), new TextLayout(text, style, TextAlign.Center, width).Size);
    }

    [Fact]
    public void Tags_change_what_they_enclose_and_nothing_else()
    {
        var text = new TextLayout("a<color=#ff0000>b<size=200%>c</size></color>d < e", style);
        var letters = text.Letters.ToArray();
        Assert.Equal("abcd < e", text.Text);
        Assert.Equal([null, "#FF0000", "#FF0000", null], letters[..4].Select(letter => letter.Color));
        Assert.Equal([40, 40, 80, 40], letters[..4].Select(letter => letter.Size));
        Assert.Equal(100, text.Size.Y);
    }

    [Fact]
    public void What_players_write_has_no_tags()
    {
        const string name = "<size=900%>me";
        Assert.Equal(name, new TextLayout(name, style, marked: false).Text);
    }

    [Theory]
    [InlineData("Bartholomäus Wolkenstein-Himmelreich", false)]
    [InlineData("עברית היא שפה יפה מאוד", true)]
    [InlineData("محمد عبد الرحمن محمد عبد الرحمن", true)]
    public void A_line_that_is_cut_ends_in_dots_where_one_stops_reading(string text, bool isLeftward)
    {
        var layout = new TextLayout(text, style);
        var (whole, letters) = (layout.Size.X, layout.Letters.Length);
        layout.Cut(whole / 2);
        Assert.InRange(layout.Size.X, whole / 2 - style.Size * 1.5f, whole / 2 + 0.01f);
        Assert.InRange(layout.Letters.Length, 3, letters - 1);
        var dots = layout.Letters[^1].Foot.X;
        foreach (var letter in layout.Letters[..^1]) Assert.True(letter.Foot.X > dots == isLeftward);
    }

    [Fact]
    public void Lines_are_aligned_with_each_other()
    {
        var gap = WidthOf("bluebell") - WidthOf("oak");
        foreach (var (align, left) in new[] { (TextAlign.Left, 0), (TextAlign.Center, gap / 2), (TextAlign.Right, gap) })
            Assert.Equal(left, new TextLayout("oak\nbluebell", style, align).CaretAt(0).X, 0.01);
    }

    [Fact]
    public void Carets_stand_between_characters_and_are_found_again()
    {
        // A letter with a mark of its own and a face of two halves each count as one.
        const string written = "ab e\u0301\U0001F338c\nd";
        var text = new TextLayout(written, style);
        Assert.Equal(Vector2.Zero, text.CaretAt(0));
        Assert.Equal(WidthOf("ab e") - WidthOf("e"), text.CaretAt(3).X, 0.01);
        Assert.Equal(new Vector2(0, 50), text.CaretAt(9));
        foreach (var character in new[] { 0, 1, 2, 3, 5, 7, 8, 9, 10 })
            Assert.Equal(character, text.CharacterAt(text.CaretAt(character) + new Vector2(1, 10)));
        Assert.Equal(10, text.CharacterAt(new(1000, 1000)));
    }

    [Fact]
    public void Words_that_read_leftward_stand_in_that_order()
    {
        var text = new TextLayout("x \u05d0\u05d1 12 \u05d2 y", style);
        var seen = text.Letters.ToArray().OrderBy(letter => letter.Foot.X).Select(letter => text.Text[letter.Character]);
        Assert.Equal("x \u05d2 12 \u05d1\u05d0 y", string.Concat(seen));
    }

    [Fact]
    public void Bent_letters_turn_about_the_middle_of_their_foot()
    {
        var text = new TextLayout("m", style);
        var middle = new Vector2(text.Size.X / 2, text.Baseline);
        Vector2 told = default;
        text.Bend(foot =>
        {
            told = foot;
            return Matrix3x2.CreateRotation(MathF.PI / 2);
        });
        Assert.Equal(middle, told);
        var start = text.Letters[0].Foot + Vector2.Transform(Vector2.Zero, text.Letters[0].Move);
        Assert.True(Vector2.Distance(middle - new Vector2(0, middle.X), start) < 0.01f);
    }
}
