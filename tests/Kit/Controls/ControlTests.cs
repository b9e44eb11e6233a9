using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class ControlTests
{
    readonly Game game = new();
    readonly InputSimulator input;
    readonly Canvas canvas;

    public ControlTests()
    {
        input = new(game);
        canvas = game.Root.Add(new Canvas());
    }

    T Add<T>(T node) where T : Node
    {
        canvas.Add(node);
        input.Wait();
        return node;
    }

    [Fact]
    public void Button_rises_when_hovered_sinks_when_pressed_and_returns_to_its_position()
    {
        var button = Add(new PushButton("PLAY", Look.Honey) { Y = 900, Size = new(240, 88) });
        var face = button.Find<Skin>("kit/button-honey#face")!;
        var restingPosition = face.CanvasPosition;
        input.Send(button.CanvasPosition, FingerPhase.Hovering);
        input.Wait(0.05f);
        Assert.True(face.CanvasPosition.Y < restingPosition.Y);
        for (var i = 0; i < 5; i++)
        {
            input.Send(button.CanvasPosition, FingerPhase.Began);
            Assert.InRange(face.CanvasPosition.Y - restingPosition.Y, 5, 20);
            input.Send(button.CanvasPosition, FingerPhase.Ended);
        }
        input.Send(default, FingerPhase.Hovering);
        input.Wait(0.2f);
        Assert.Equal(restingPosition, face.CanvasPosition);
        Assert.Equal(Color.White, button.Light);
    }

    [Fact]
    public void Pressing_a_control_while_it_appears_does_not_change_its_final_size()
    {
        var control = Add(new Control { Y = 900, Size = new(100, 100), Children = [new PressEffect()] });
        control.Appear();
        input.Wait(0.2f);
        input.Send(control.CanvasPosition, FingerPhase.Began);
        input.Wait(0.5f);
        input.Send(control.CanvasPosition, FingerPhase.Ended);
        Assert.Equal(Vector2.One, control.Scale);
    }

    [Fact]
    public void Pressed_disabled_button_stays_bright_and_reports_the_press_instead_of_a_click()
    {
        var (refusedCount, clickCount) = (0, 0);
        var button = Add(new PushButton("PLAY", Look.Honey) { Y = 900, Interactable = false, OnClick = () => clickCount++ });
        button.PressEffect.PressedWhileDisabled += () => refusedCount++;
        input.Send(button.CanvasPosition, FingerPhase.Began);
        Assert.Equal(Color.White, button.Light);
        input.Send(button.CanvasPosition, FingerPhase.Ended);
        Assert.Equal((1, 0), (refusedCount, clickCount));
    }

    [Fact]
    public void Toggle_inverts_its_value()
    {
        var isOn = true;
        var toggle = Add(new Toggle(() => isOn, value => isOn = value) { Y = 900 });
        input.Tap(toggle);
        Assert.False(isOn);
        input.Tap(toggle);
        Assert.True(isOn);
    }

    [Fact]
    public void Number_counts_up_to_its_new_value_unless_another_is_set_meanwhile()
    {
        var label = Add(new NumberLabel(Look.Text) { Value = 1000 });
        label.CountTo(2000);
        Assert.Equal("1,000", label.Text);
        input.Wait(0.15f);
        Assert.InRange(long.Parse(label.Text.Replace(",", "")), 1300, 1700);
        input.Wait(0.3f);
        Assert.Equal("2,000", label.Text);
        label.CountTo(0);
        label.Value = 65000;
        input.Wait(0.5f);
        Assert.Equal("65,000", label.Text);
    }

    [Theory]
    [InlineData(-500, 60)]
    [InlineData(500, 60)]
    [InlineData(-500, 1860)]
    [InlineData(500, 1860)]
    public void Tooltip_fits_on_the_screen_above_or_below_its_target_and_closes_on_the_next_press(float x, float y)
    {
        var target = Add(new Box { Position = new(x, y), Size = new(80, 80) });
        Tooltip.Show(target, "A few words about it, too many for a single line of text.");
        input.Wait(0.5f);
        var tooltip = canvas.Find<Tooltip>()!;
        var area = tooltip.CanvasArea;
        Assert.True(area is { X: > 0, Y: > 0, Right: < 1080, Bottom: < 1920 } && area.Intersect(target.CanvasArea).Height == 0, $"{area}");
        input.Tap(new Vector2(540, 960));
        Assert.False(tooltip.IsAlive);
    }

    [Fact]
    public void Tooltip_is_not_closed_by_the_press_that_opened_it()
    {
        var button = Add(new PushButton("PLAY", Look.Honey) { Y = 900, Interactable = false });
        button.PressEffect.PressedWhileDisabled += () => Tooltip.Show(button, "Not yet.");
        input.Tap(button);
        input.Wait(0.5f);
        Assert.NotNull(canvas.Find<Tooltip>());
    }

    [Fact]
    public void Tooltip_on_hover_appears_only_while_the_mouse_rests_on_the_control()
    {
        var button = Add(new PushButton("7 Days", Look.Honey) { Y = 900 });
        Tooltip.ShowOnHover(button, () => "Winter Gifts");
        Assert.False(Hover(button.CanvasPosition, frames: 10));
        Assert.False(Hover(default, frames: 60));
        Assert.True(Hover(button.CanvasPosition, frames: 60));
        Assert.False(Hover(default, frames: 1));
        // A click before the delay is over: the bubble would only flash up in front of what the click opens.
        Hover(button.CanvasPosition, frames: 20);
        input.Tap(button);
        Assert.False(Hover(button.CanvasPosition, frames: 60));

        bool Hover(Vector2 point, int frames)
        {
            for (var i = 0; i < frames; i++) input.Send(point, FingerPhase.Hovering);
            return canvas.Find<Tooltip>() is not null;
        }
    }

    [Fact]
    public void Tooltip_on_hover_does_not_flash_before_it_grows()
    {
        var button = Add(new PushButton("7 Days", Look.Honey) { Y = 900 });
        Tooltip.ShowOnHover(button, () => "Winter Gifts");
        while (canvas.Find<Tooltip>() is null) input.Send(button.CanvasPosition, FingerPhase.Hovering);
        Assert.Equal(0, canvas.Find<Tooltip>()!.Alpha);
    }

    [Theory]
    [InlineData("Copied!", false)]
    [InlineData("You are not allowed to join\nthe event during its final hour!", true)]
    public void Message_stays_as_long_as_it_takes_to_read_it(string text, bool isVisibleAfterThreeSeconds)
    {
        Toast.Show(text);
        input.Wait(3);
        Assert.Equal(isVisibleAfterThreeSeconds, Overlay.I.FindAll<Toast>().Any());
    }

    [Fact]
    public void At_most_ten_icons_fly_and_all_disappear_on_arrival()
    {
        var target = Add(new Image("kit/coin") { Y = 100 });
        var haveArrived = false;
        FlyingIcons.Burst("kit/coin", 500, new(540, 1500), target).Then(() => haveArrived = true);
        Assert.Equal(10, Overlay.I.Children.Count);
        input.Wait(0.95f);
        Assert.False(haveArrived);
        input.Wait(0.1f);
        Assert.True(haveArrived);
        Assert.Empty(Overlay.I.Children.OfType<Image>());
        input.Wait(0.6f);
        Assert.Equal(Vector2.One, target.Scale);
        Assert.Empty(Overlay.I.Children);
    }

    [Theory]
    [InlineData("Netherlands")]
    [InlineData("South Africa")]
    [InlineData("St. Vincent and the Grenadines")]
    public void Text_of_a_drop_down_does_not_touch_its_border(string text)
    {
        var dropDown = Add(new DropDown([new(text)]) { Size = new(436, 96) });
        Assert.True(dropDown.Find<Label>()!.Layout.Size.Y < dropDown.Height * 0.8f);
    }

    [Fact]
    public void Drop_down_jumps_to_typed_letters_and_closes_on_a_choice_Escape_or_another_press()
    {
        List<int> selectedIndices = [];
        DropDownItem[] items = [.. Enumerable.Range(0, 26 * 5).Select(i => new DropDownItem($"{(char)('A' + i / 5)}{(char)('a' + i % 5)}"))];
        var dropDown = Add(new DropDown(items) { Y = 300 });
        dropDown.SelectionChanged += selectedIndices.Add;
        dropDown.SelectedIndex = 7;

        input.Tap(dropDown);
        input.Wait();
        input.Type("m");
        input.Type("c");
        input.Tap(canvas.Find<Control>("Mc")!);
        Assert.Equal([62], selectedIndices);
        Assert.Null(canvas.Find<ScrollView>());

        input.Tap(dropDown);
        input.Type("b");
        input.Press(Key.Down);
        input.Press(Key.Down);
        input.Press(Key.Up);
        input.Press(Key.Enter);
        Assert.Equal([62, 6], selectedIndices);
        Assert.Null(canvas.Find<ScrollView>());

        input.Tap(dropDown);
        input.Press(Key.Back);
        Assert.False(game.IsBackPressed);
        Assert.Null(canvas.Find<ScrollView>());

        input.Tap(dropDown);
        input.Tap(dropDown);
        Assert.Null(canvas.Find<ScrollView>());

        input.Tap(dropDown);
        input.Tap(new Vector2(1000, 1800));
        Assert.Null(canvas.Find<ScrollView>());
        Assert.Null(game.Focus);
        Assert.Equal(2, selectedIndices.Count);

        input.Tap(dropDown);
        canvas.Destroy();
        input.Wait();
        Assert.Null(game.Focus);
    }

    [Fact]
    public void Tab_bar_reports_each_change_once()
    {
        List<int> selectedIndices = [];
        var tabs = Add(new TabBar(new("Shop", "kit/cart"), new("Home", "kit/home")));
        tabs.SelectionChanged += selectedIndices.Add;
        tabs.Select(1, isAnimated: false);
        input.Tap(tabs.Tabs[0]);
        input.Tap(tabs.Tabs[0]);
        Assert.Equal([1, 0], selectedIndices);
    }
}
