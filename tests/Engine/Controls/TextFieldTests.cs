using Trillium.Engine;

namespace Trillium.Tests;

public sealed class TextFieldTests
{
    readonly Game game = new();
    readonly InputSimulator input;
    readonly List<string> calls = [];
    readonly Canvas canvas;
    readonly TextField nameField, messageField;
    readonly Control button;

    public TextFieldTests()
    {
        input = new(game);
        canvas = game.Root.Add(new Canvas());
        nameField = Add(new TextField { Y = 200, Size = new(600, 80), MaxLength = 8 }, "name");
        messageField = Add(new TextField { Y = 500, Size = new(600, 300), IsMultiline = true }, "message");
        button = canvas.Add(new Control { Y = 900, Size = new(200, 100), OnClick = () => calls.Add("clicked") });
        input.Wait();
    }

    TextField Add(TextField field, string label)
    {
        field.Changed += () => calls.Add($"{label}: {field.Text}");
        field.EditEnded += () => calls.Add($"{label} ended");
        return canvas.Add(field);
    }

    void Press(params ReadOnlySpan<Key> keys)
    {
        foreach (var key in keys) input.Press(key);
    }

    void PressWithShift(Key key) => game.Step(InputSimulator.FrameSeconds, new FrameInput { Keys = { key }, Shift = true });

    [Fact]
    public void Wrapping_field_can_do_without_line_breaks()
    {
        var field = Add(new TextField { Y = 1300, Size = new(600, 300), IsMultiline = true, AcceptsLineBreaks = false }, "about");
        input.Tap(field);
        input.Type("We like\ntea");
        PressWithShift(Key.Enter);
        Assert.Equal(("We like tea", false), (field.Text, field.IsEditing));
    }

    [Fact]
    public void Only_typed_text_is_reported_and_editing_ends_before_a_click_elsewhere()
    {
        nameField.Text = "by code";
        nameField.Text = "";
        input.Type("nobody listens");
        input.Tap(nameField);
        input.Type("Ida");
        input.Tap(button);
        input.Type("x");
        Assert.Equal(["name: Ida", "name ended", "clicked"], calls);
    }

    [Theory]
    [InlineData("123456789", "12345678")]
    [InlineData("1234567\U0001F338", "1234567")]
    [InlineData("日本語 اسم", "日本語 اسم")]
    [InlineData("a\r\nb\tc\u0007", "a b c")]
    public void Text_in_any_script_is_cut_at_the_limit_between_characters(string typed, string expected)
    {
        input.Tap(nameField);
        input.Type(typed);
        Assert.Equal(expected, nameField.Text);
    }

    [Fact]
    public void Keys_move_select_and_delete_whole_characters()
    {
        input.Tap(nameField);
        input.Type("ab\U0001F338cd");
        Press(Key.Left, Key.Left, Key.Backspace);
        Assert.Equal("abcd", nameField.Text);
        PressWithShift(Key.Home);
        input.Type("x");
        Assert.Equal("xcd", nameField.Text);
        Press(Key.Delete, Key.End, Key.Backspace);
        Assert.Equal("x", nameField.Text);
        Press(Key.SelectAll, Key.Copy, Key.Paste, Key.Paste, Key.SelectAll, Key.Cut);
        Assert.Equal("", nameField.Text);
        Press(Key.Paste);
        Assert.Equal("xx", nameField.Text);
    }

    [Fact]
    public void Double_click_selects_the_word()
    {
        input.Tap(nameField);
        input.Type("two ten");
        var area = nameField.CanvasArea;
        input.Wait(1);
        for (var i = 0; i < 2; i++) input.Tap(area.Center with { X = area.X + 20 });
        input.Type("six");
        Assert.Equal("six ten", nameField.Text);
    }

    [Fact]
    public void Dragging_selects_text()
    {
        input.Tap(nameField);
        input.Type("petals");
        var area = nameField.CanvasArea;
        input.Drag(area.Center with { X = area.X }, area.Center with { X = area.Right - 1 });
        input.Type("!");
        Assert.Equal("!", nameField.Text);
    }

    [Fact]
    public void Escape_and_Enter_end_editing_and_only_the_next_Escape_goes_back()
    {
        input.Tap(nameField);
        input.Press(Key.Back);
        Assert.False(game.IsBackPressed);
        input.Press(Key.Back);
        Assert.True(game.IsBackPressed);
        input.Tap(nameField);
        input.Press(Key.Enter);
        Assert.Equal(["name ended", "name ended"], calls);
    }

    [Fact]
    public void Shift_Enter_adds_a_line_and_arrow_keys_move_between_lines()
    {
        input.Tap(messageField);
        input.Type("one");
        PressWithShift(Key.Enter);
        input.Type("two");
        Press(Key.Up);
        input.Type("!");
        Assert.Equal("one!\ntwo", messageField.Text);
        Press(Key.Up, Key.Delete, Key.Down, Key.Down, Key.Backspace);
        Assert.Equal("ne!\ntw", messageField.Text);
    }

    [Theory]
    [InlineData("hello ")]
    [InlineData("שלום")]
    public void Home_and_End_move_to_both_ends_of_the_text(string text)
    {
        input.Tap(nameField);
        input.Type(text);
        Press(Key.Home);
        input.Type("1");
        Press(Key.End);
        input.Type("2");
        Assert.Equal($"1{text}2", nameField.Text);
    }

    [Fact]
    public void End_does_not_leave_a_line_that_wraps()
    {
        input.Tap(messageField);
        input.Type("mmmmmmmmmmmm mmmmmmmmmmmm");
        Press(Key.Up, Key.End);
        input.Type("!");
        Assert.Equal("mmmmmmmmmmmm! mmmmmmmmmmmm", messageField.Text);
    }

    [Fact]
    public void Editing_ends_when_another_field_is_tapped_or_the_screen_is_hidden()
    {
        input.Tap(nameField);
        input.Tap(messageField);
        Assert.True(messageField.IsEditing);
        canvas.Visible = false;
        input.Wait();
        Assert.Equal(["name ended", "message ended"], calls);
    }
}
