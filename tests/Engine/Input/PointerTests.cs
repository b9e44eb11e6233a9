using System.Numerics;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class PointerTests
{
    readonly Game game = new();
    readonly InputSimulator input;
    readonly List<string> calls = [];
    readonly Canvas canvas;

    public PointerTests()
    {
        input = new(game);
        canvas = game.Root.Add(new Canvas());
    }

    Control Add(string name, float y, Node? parent = null)
    {
        var control = new Control(name) { Position = new(0, y), Size = new(200, 100), OnClick = () => calls.Add($"{name} clicked") };
        control.Pressed += _ => calls.Add($"{name} pressed");
        control.Released += _ => calls.Add($"{name} released");
        return (parent ?? canvas).Add(control);
    }

    [Fact]
    public void Tap_reaches_only_the_topmost_control()
    {
        Add("below", 500);
        var top = Add("top", 520);
        top.Add(new Box { Size = new(50, 50), CatchesPointer = true, Anchor = Anchor.Center });
        input.Tap(top);
        Assert.Equal(["top pressed", "top released", "top clicked"], calls);
    }

    [Fact]
    public void Disabled_or_covered_control_is_not_clicked()
    {
        var control = Add("control", 500);
        control.Interactable = false;
        input.Tap(control);
        canvas.AcceptsInput = false;
        input.Tap(control);
        canvas.AcceptsInput = true;
        var overlay = game.Root.Add(new Canvas { Layer = 900, CatchesPointer = true });
        input.Tap(control);
        Assert.Equal(["control pressed", "control released"], calls);
        Assert.True(game.Pointers.Touches.Single().IsHandled);
        overlay.Visible = false;
        input.Tap(new Vector2(10, 10));
        Assert.False(game.Pointers.Touches.Single().IsHandled);
    }

    [Fact]
    public void Control_in_front_of_a_nested_canvas_is_touched_first()
    {
        canvas.Add(new Canvas { CatchesPointer = true });
        var control = Add("control", 500);
        input.Tap(control);
        Assert.Equal(control, game.Pointers.Touches.Single().Control);
    }

    [Fact]
    public void Finger_that_leaves_a_control_does_not_click_it()
    {
        var control = Add("control", 500);
        input.Drag(control.CanvasPosition, new(540, 900));
        Assert.Equal(["control pressed", "control released"], calls);
    }

    [Fact]
    public void Overlay_that_appears_under_a_finger_prevents_the_click()
    {
        var control = Add("control", 500);
        input.Send(control.CanvasPosition, FingerPhase.Began);
        game.Root.Add(new Canvas { Layer = 900, CatchesPointer = true });
        input.Wait();
        input.Send(control.CanvasPosition, FingerPhase.Ended);
        Assert.Equal(["control pressed", "control released"], calls);
    }

    [Fact]
    public void Control_deactivated_under_a_finger_is_released()
    {
        var control = Add("control", 500);
        input.Send(control.CanvasPosition, FingerPhase.Began);
        control.Active = false;
        input.Send(control.CanvasPosition, FingerPhase.Ended);
        Assert.False(control.IsPressed);
        Assert.Equal(["control pressed", "control released"], calls);
    }

    [Fact]
    public void Hovered_control_is_updated_when_the_mouse_or_the_control_moves()
    {
        var control = Add("control", 500);
        Hover(control.CanvasPosition);
        Assert.Equal(control, game.Hovered);
        control.Y = 800;
        Hover(new(540, 500), frames: 10);
        Assert.Null(game.Hovered);
        Hover(control.CanvasPosition);
        Assert.Equal(control, game.Hovered);

        void Hover(Vector2 point, int frames = 1)
        {
            for (var i = 0; i < frames; i++) input.Send(point, FingerPhase.Hovering);
        }
    }

    [Fact]
    public void Failing_event_handler_is_logged_and_does_not_prevent_the_click()
    {
        using var _ = Log.Capture(line => calls.Add(line.Split(':')[0]));
        var control = Add("control", 500);
        control.Released += _ => throw new InvalidOperationException("listener");
        input.Tap(control);
        Assert.Equal(["control pressed", "control released", "control failed", "control clicked"], calls);
    }

    sealed class DragArea : Control
    {
        protected internal override bool ShouldCapture(Touch touch) => MathF.Abs(touch.Position.Y - touch.Start.Y) > 20;
    }

    [Fact]
    public void Parent_can_take_over_a_moving_finger_from_its_child()
    {
        var list = canvas.Add(new DragArea { Position = new(0, 600), Size = new(400, 600) });
        var row = Add("row", 100, list);
        input.Tap(row);
        input.Drag(row.CanvasPosition, row.CanvasPosition + new Vector2(0, 40));
        Assert.Equal(["row pressed", "row released", "row clicked", "row pressed", "row released"], calls);
    }

    [Theory]
    [InlineData("after a moment", 0.2f, 0, false)]
    [InlineData("with a hand that trembles", 0.2f, 30, false)]
    [InlineData("at another place", 0.2f, 45, true)]
    [InlineData("later", 0.7f, 0, true)]
    public void Second_half_of_a_double_click_does_not_reach_what_the_first_has_uncovered(string when, float seconds, float distance, bool isClicked)
    {
        var below = Add("below", 500);
        var popup = Add("popup", 500);
        popup.Clicked += () => popup.Active = false;
        input.Tap(below);
        input.Wait(seconds);
        input.Tap(below.CanvasPosition + new Vector2(0, distance));
        Assert.True(isClicked == calls.Contains("below clicked"), when);
        Assert.Equal(isClicked, calls.Contains("below pressed"));
    }

    [Fact]
    public void Second_half_of_a_double_click_does_not_reach_what_the_first_has_opened()
    {
        var button = Add("button", 500);
        button.Clicked += () => Add("popup", 500);
        input.Tap(button);
        input.Tap(button);
        Assert.DoesNotContain("popup clicked", calls);
    }

    [Fact]
    public void Second_half_of_a_double_click_is_ignored_after_a_long_frame_and_where_there_is_no_control()
    {
        var button = Add("button", 500);
        button.Clicked += () => button.Active = false;
        input.Tap(button);
        game.Step(2);
        input.Send(button.CanvasPosition, FingerPhase.Began);
        Assert.True(game.Pointers.Touches.Single().IsHandled);
    }

    [Fact]
    public void Fast_clicks_reach_the_same_button_and_the_one_beside_it()
    {
        var minus = Add("minus", 500);
        Add("plus", 600);
        var edge = minus.CanvasArea.Center + new Vector2(0, 45);
        input.Tap(edge);
        input.Tap(edge);
        input.Tap(edge + new Vector2(0, 10));
        Assert.Equal(["minus clicked", "minus clicked", "plus clicked"], calls.Where(call => call.EndsWith("clicked")));
    }

    [Theory]
    [InlineData("CLAIM", false, true)]
    [InlineData("LEAVE", false, false)]
    [InlineData("CLAIM", true, false)]
    public void Fast_clicks_reach_the_same_button_of_the_next_row_but_not_of_another_screen(string name, bool isOnOtherScreen, bool isClicked)
    {
        var first = Add("CLAIM", 500);
        var second = Add(name, 700, isOnOtherScreen ? game.Root.Add(new Canvas()) : null);
        first.Clicked += () =>
        {
            first.Destroy();
            second.Y = first.Y;
        };
        input.Tap(first);
        calls.Clear();
        input.Tap(second);
        Assert.Equal(isClicked, calls.Contains($"{name} clicked"));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(200)]
    public void List_can_be_dragged_by_the_second_half_of_a_double_click(float distanceToRow)
    {
        var list = canvas.Add(new DragArea { Position = new(0, 600), Size = new(400, 600) });
        list.Pressed += _ => calls.Add("list pressed");
        var position = Add("row", 100, list).CanvasPosition + new Vector2(0, distanceToRow);
        var popup = Add("popup", position.Y);
        popup.Clicked += () => popup.Active = false;
        input.Tap(popup);
        calls.Clear();
        input.Drag(position, position + new Vector2(0, 40));
        Assert.Equal(["list pressed"], calls);
    }
}
