using Trillium.Engine;

namespace Trillium.Tests;

public sealed class ScrollViewTests
{
    readonly Game game = new();
    readonly InputSimulator input;
    readonly List<int> clickedRows = [];
    readonly Row rows = new() { IsVertical = true };
    readonly ScrollView list;

    public ScrollViewTests()
    {
        input = new(game);
        list = new() { Position = new(0, 900), Size = new(600, 500), Content = rows };
        AddRows(20);
        game.Root.Add(new Canvas { Children = [list] });
        input.Wait();
    }

    /// <summary>Adds rows, each 100 units high, to a list with a height of 500 units.</summary>
    void AddRows(int count)
    {
        for (var i = 0; i < count; i++)
        {
            var index = rows.Children.Count;
            rows.Add(new Control { Size = new(600, 100), OnClick = () => clickedRows.Add(index) });
        }
    }

    Control GetRow(int index) => (Control)rows.Children[index];

    [Fact]
    public void Only_visible_rows_receive_clicks_and_dragging_does_not_click()
    {
        input.Tap(GetRow(2));
        input.Drag(new(540, 1100), new(540, 800));
        Assert.Equal([2], clickedRows);
        Assert.InRange(list.ScrollPosition, 0.75f, 0.85f);
        input.Tap(GetRow(18));
        Assert.Equal([2], clickedRows);
    }

    [Fact]
    public void Dragging_past_the_end_is_damped_and_springs_back()
    {
        list.ScrollPosition = 0;
        input.Send(new(540, 1100), FingerPhase.Began);
        for (var y = 1100; y > 700; y -= 20) input.Send(new(540, y), FingerPhase.Held);
        Assert.InRange(list.ScrollPosition, -0.2f, -0.05f);
        input.Send(new(540, 700), FingerPhase.Ended);
        input.Wait(1);
        Assert.Equal(0, list.ScrollPosition, 0.001f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Mouse_wheel_scrolls_past_the_end_and_springs_back_even_in_a_short_list(bool isShort)
    {
        if (isShort) foreach (var row in rows.Children.Skip(3)) row.Active = false;
        input.Wait();
        list.ScrollPosition = isShort ? 1 : 0;
        game.Step(InputSimulator.FrameSeconds, new FrameInput { Wheel = new(0, -1), Fingers = { new(0, new(540, 900), FingerPhase.Hovering) } });
        input.Wait(0.05f);
        Assert.InRange(list.ScrollPosition, -0.3f, -0.01f);
        input.Wait(1);
        Assert.Equal(isShort ? 1 : 0, list.ScrollPosition, 0.001f);
    }

    [Theory]
    [InlineData(Key.Down, 900, 0.89f)]
    [InlineData(Key.PageDown, 900, 0.43f)]
    [InlineData(Key.PageDown, 1800, 0.43f)] // The mouse rests below the list.
    public void Keys_scroll_the_list(Key key, float mouseY, float expectedPosition)
    {
        list.FindParent<Canvas>()!.CatchesPointer = true;
        game.Step(InputSimulator.FrameSeconds, new FrameInput { Keys = { key }, Fingers = { new(0, new(540, mouseY), FingerPhase.Hovering) } });
        input.Wait(1);
        Assert.Equal(expectedPosition, list.ScrollPosition, 0.05f);
    }

    [Fact]
    public void Row_is_centred_as_far_as_the_ends_of_the_list_allow()
    {
        list.Center(GetRow(10));
        Assert.Equal(list.CanvasArea.Center.Y, GetRow(10).CanvasArea.Center.Y, 0.01f);
        list.Center(GetRow(0));
        Assert.Equal(1, list.ScrollPosition);
        list.Center(GetRow(19), seconds: 0.4f);
        input.Wait(0.5f);
        Assert.Equal(0, list.ScrollPosition);
    }

    [Fact]
    public void Adding_rows_does_not_move_the_visible_ones_and_the_new_end_is_reachable_at_once()
    {
        list.ScrollPosition = 0;
        var previousArea = GetRow(19).CanvasArea;
        AddRows(10);
        input.Wait();
        Assert.Equal(previousArea, GetRow(19).CanvasArea);
        AddRows(1);
        LayoutBox.ArrangeAll(list);
        list.ScrollPosition = 0;
        Assert.Equal(list.CanvasArea.Bottom, GetRow(30).CanvasArea.Bottom, 0.01f);
    }

    [Fact]
    public void Locked_list_does_not_scroll()
    {
        list.IsLocked = true;
        input.Drag(new(540, 1100), new(540, 800));
        Assert.Equal(1, list.ScrollPosition);
    }
}
