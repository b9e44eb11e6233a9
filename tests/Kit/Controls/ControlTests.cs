using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

/// <summary>How controls react to the mouse and to touches.</summary>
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
        var resting = face.CanvasPosition;
        input.Send(button.CanvasPosition, FingerPhase.Hovering);
        input.Wait(0.05f);
        Assert.True(face.CanvasPosition.Y < resting.Y);
        for (var i = 0; i < 5; i++)
        {
            input.Send(button.CanvasPosition, FingerPhase.Began);
            Assert.InRange(face.CanvasPosition.Y - resting.Y, 5, 20);
            input.Send(button.CanvasPosition, FingerPhase.Ended);
        }
        input.Send(default, FingerPhase.Hovering);
        input.Wait(0.2f);
        Assert.Equal(resting, face.CanvasPosition);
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
    public void Disabled_button_reports_one_refusal_and_does_not_sink()
    {
        var (refused, clicked) = (0, 0);
        var button = Add(new PushButton("PLAY", Look.Honey) { Y = 900, Interactable = false, OnClick = () => clicked++ });
        button.PressEffect.PressedWhileDisabled += () => refused++;
        input.Send(button.CanvasPosition, FingerPhase.Began);
        Assert.Equal(Color.White, button.Light);
        input.Send(button.CanvasPosition, FingerPhase.Ended);
        Assert.Equal((1, 0), (refused, clicked));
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
        var number = Add(new NumberLabel(Look.Text) { Value = 1000 });
        number.CountTo(2000);
        Assert.Equal("1,000", number.Text);
        input.Wait(0.15f);
        Assert.InRange(long.Parse(number.Text.Replace(",", "")), 1300, 1700);
        input.Wait(0.3f);
        Assert.Equal("2,000", number.Text);
        number.CountTo(0);
        number.Value = 65000;
        input.Wait(0.5f);
        Assert.Equal("65,000", number.Text);
    }

    [Theory]
    [InlineData(-500, 60)]
    [InlineData(500, 60)]
    [InlineData(-500, 1860)]
    [InlineData(500, 1860)]
    public void Tooltip_fits_on_the_screen_beside_its_target_and_closes_on_the_next_press(float x, float y)
    {
        var target = Add(new Box { Position = new(x, y), Size = new(80, 80) });
        Tooltip.Show(target, "A few words about it, too many for a single line of text.");
        input.Wait();
        var bubble = canvas.Find<Tooltip>()!;
        var area = bubble.CanvasArea;
        Assert.True(area is { X: > 0, Y: > 0, Right: < 1080, Bottom: < 1920 } && area.Intersect(target.CanvasArea).Height == 0, $"{area}");
        input.Tap(new Vector2(540, 960));
        Assert.False(bubble.IsAlive);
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
    public void At_most_ten_icons_fly_and_all_disappear_on_arrival()
    {
        var target = Add(new Image("kit/coin") { Y = 100 });
        var arrived = false;
        FlyingIcons.Burst("kit/coin", 500, new(540, 1500), target).Then(() => arrived = true);
        Assert.Equal(10, Overlay.I.Children.Count);
        input.Wait(0.95f);
        Assert.False(arrived);
        input.Wait(0.1f);
        Assert.True(arrived);
        Assert.Empty(Overlay.I.Children.OfType<Image>());
        input.Wait(0.6f);
        Assert.Equal(Vector2.One, target.Scale);
        Assert.Empty(Overlay.I.Children);
    }

    [Fact]
    public void Drop_down_jumps_to_typed_letters_and_closes_on_a_choice_Escape_or_a_press_elsewhere()
    {
        List<int> choices = [];
        DropDownItem[] names = [.. Enumerable.Range(0, 26 * 5).Select(i => new DropDownItem($"{(char)('A' + i / 5)}{(char)('a' + i % 5)}"))];
        var countries = Add(new DropDown(names) { Y = 300 });
        countries.SelectionChanged += choices.Add;
        countries.SelectedIndex = 7;

        input.Tap(countries);
        input.Wait();
        input.Type("m");
        input.Type("c");
        input.Tap(canvas.Find<Control>("Mc")!);
        Assert.Equal([62], choices);
        Assert.Null(canvas.Find<ScrollView>());

        input.Tap(countries);
        input.Type("b");
        input.Press(Key.Enter);
        Assert.Equal([62, 5], choices);
        Assert.Null(canvas.Find<ScrollView>());

        input.Tap(countries);
        input.Press(Key.Back);
        Assert.False(game.IsBackPressed);
        Assert.Null(canvas.Find<ScrollView>());

        input.Tap(countries);
        input.Tap(new Vector2(1000, 1800));
        Assert.Null(canvas.Find<ScrollView>());
        Assert.Null(game.Focus);
        Assert.Equal(2, choices.Count);

        input.Tap(countries);
        canvas.Destroy();
        input.Wait();
        Assert.Null(game.Focus);
    }

    [Fact]
    public void Tab_bar_reports_each_change_once()
    {
        List<int> choices = [];
        var tabs = Add(new TabBar(new("Shop", "kit/cart"), new("Home", "kit/home")));
        tabs.SelectionChanged += choices.Add;
        tabs.Select(1, isAnimated: false);
        input.Tap(tabs.Tabs[0]);
        input.Tap(tabs.Tabs[0]);
        Assert.Equal([1, 0], choices);
    }
}
