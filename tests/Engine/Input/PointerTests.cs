using System.Numerics;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class PointerTests
{
    readonly Game game = new();
    readonly Hand hand;
    readonly List<string> calls = [];
    readonly Canvas canvas;

    public PointerTests()
    {
        hand = new(game);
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
    public void A_tap_reaches_the_uppermost_control_once()
    {
        Add("below", 500);
        var top = Add("top", 520);
        top.Add(new Box { Size = new(50, 50), CatchesPointer = true, Anchor = Anchor.Center });
        hand.Tap(top);
        Assert.Equal(["top pressed", "top released", "top clicked"], calls);
    }

    [Fact]
    public void What_cannot_be_touched_is_not_clicked()
    {
        var control = Add("control", 500);
        control.Interactable = false;
        hand.Tap(control);
        canvas.TakesInput = false;
        hand.Tap(control);
        canvas.TakesInput = true;
        var shield = game.Root.Add(new Canvas { Layer = 900, CatchesPointer = true });
        hand.Tap(control);
        Assert.Equal(["control pressed", "control released"], calls);
        Assert.True(game.Pointers.Touches.Single().IsCaught);
        shield.Visible = false;
        hand.Tap(new Vector2(10, 10));
        Assert.False(game.Pointers.Touches.Single().IsCaught);
    }

    [Fact]
    public void What_lies_on_a_canvas_within_another_is_touched_before_it()
    {
        canvas.Add(new Canvas { CatchesPointer = true });
        var control = Add("control", 500);
        hand.Tap(control);
        Assert.Equal(control, game.Pointers.Touches.Single().Holder);
    }

    [Fact]
    public void A_finger_that_leaves_does_not_click()
    {
        var control = Add("control", 500);
        hand.Drag(control.CanvasPosition, new(540, 900));
        Assert.Equal(["control pressed", "control released"], calls);
    }

    [Fact]
    public void A_shield_that_comes_up_under_a_finger_keeps_the_click_away()
    {
        var control = Add("control", 500);
        hand.Send(control.CanvasPosition, FingerPhase.Began);
        game.Root.Add(new Canvas { Layer = 900, CatchesPointer = true });
        hand.Wait();
        hand.Send(control.CanvasPosition, FingerPhase.Ended);
        Assert.Equal(["control pressed", "control released"], calls);
    }

    [Fact]
    public void A_control_switched_off_under_a_finger_is_let_go()
    {
        var control = Add("control", 500);
        hand.Send(control.CanvasPosition, FingerPhase.Began);
        control.Active = false;
        hand.Send(control.CanvasPosition, FingerPhase.Ended);
        Assert.False(control.IsPressed);
        Assert.Equal(["control pressed", "control released"], calls);
    }

    [Fact]
    public void The_mouse_finds_what_comes_to_lie_under_it_as_well_as_what_it_goes_to()
    {
        var control = Add("control", 500);
        Rest(control.CanvasPosition);
        Assert.Equal(control, game.Hovered);
        control.Y = 800;
        Rest(new(540, 500), frames: 10);
        Assert.Null(game.Hovered);
        Rest(control.CanvasPosition);
        Assert.Equal(control, game.Hovered);

        void Rest(Vector2 point, int frames = 1)
        {
            for (var i = 0; i < frames; i++) hand.Send(point, FingerPhase.Hovering);
        }
    }

    [Fact]
    public void A_listener_that_fails_is_named_and_keeps_nobody_from_the_click()
    {
        using var _ = Log.Listen(line => calls.Add(line.Split(':')[0]));
        var control = Add("control", 500);
        control.Released += _ => throw new InvalidOperationException("listener");
        hand.Tap(control);
        Assert.Equal(["control pressed", "control released", "control failed", "control clicked"], calls);
    }

    sealed class Puller : Control
    {
        protected internal override bool Claims(Touch touch) => MathF.Abs(touch.Position.Y - touch.Start.Y) > 20;
    }

    [Fact]
    public void Whoever_lies_around_may_take_a_moving_finger_over()
    {
        var list = canvas.Add(new Puller { Position = new(0, 600), Size = new(400, 600) });
        var row = Add("row", 100, list);
        hand.Tap(row);
        hand.Drag(row.CanvasPosition, row.CanvasPosition + new Vector2(0, 40));
        Assert.Equal(["row pressed", "row released", "row clicked", "row pressed", "row released"], calls);
    }
}
