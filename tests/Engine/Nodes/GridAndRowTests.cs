using System.Numerics;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class GridAndRowTests
{
    readonly InputSimulator input = new(new Game());
    readonly Canvas canvas = Game.Current.Root.Add(new Canvas());

    static Box[] CreateBoxes(int count) => [.. Enumerable.Range(0, count).Select(_ => new Box { Size = new(10, 10) })];

    [Theory]
    [InlineData(3, 0, TextAlign.Left, 5, 5)]
    [InlineData(3, 0, TextAlign.Center, 15, 25)]
    [InlineData(3, 0, TextAlign.Right, 25, 45)]
    [InlineData(0, 2, TextAlign.Left, 5, 25)]
    public void Last_row_of_a_grid_has_its_own_alignment(int columns, int rows, TextAlign lastRowAlign, float lastRowX, float lastXIfOneIsHidden)
    {
        var boxes = CreateBoxes(5);
        var grid = canvas.Add(new Grid
        {
            Anchor = Anchor.TopLeft, Pivot = default, CellSize = new(10, 10), Gap = new(10, 30),
            Columns = columns, Rows = rows, LastRowAlign = lastRowAlign, Children = boxes,
        });
        input.Wait();
        Assert.Equal(new Vector2(50, 50), grid.Size);
        Assert.Equal(new Vector2(45, 5), boxes[2].CanvasPosition);
        Assert.Equal(new Vector2(lastRowX, 45), boxes[3].CanvasPosition);

        boxes[0].Active = false;
        input.Wait();
        Assert.Equal(lastXIfOneIsHidden, boxes[4].CanvasPosition.X);
    }

    [Fact]
    public void Grid_with_suspended_layout_does_not_arrange_its_cells()
    {
        var boxes = CreateBoxes(3);
        var grid = canvas.Add(new Grid { Columns = 3, Children = boxes });
        input.Wait();
        grid.IsLayoutSuspended = true;
        boxes[0].Position = new(500, 500);
        boxes[1].Active = false;
        input.Wait();
        Assert.Equal((new Vector2(500, 500), new Vector2(250, 50)), (boxes[0].Position, boxes[2].Position));
    }

    [Fact]
    public void Nested_rows_fit_their_texts_after_one_ArrangeAll()
    {
        var label = new Label("long", new() { Size = 40 }) { AutoSize = true };
        var inner = new Row { Gap = 5, Children = [.. CreateBoxes(1), label] };
        var outer = canvas.Add(new Row { IsVertical = true, Gap = 7, Children = [inner, .. CreateBoxes(1)] });
        LayoutBox.ArrangeAll(canvas);
        Assert.Equal(new Vector2(10 + 5 + label.Layout.Size.X, label.Layout.Size.Y + 7 + 10), outer.Size);

        var previousWidth = outer.Width;
        label.Text = "much longer";
        LayoutBox.ArrangeAll(canvas);
        Assert.True(outer.Width > previousWidth + 50);
    }

    [Fact]
    public void Children_of_an_evenly_distributed_row_have_equal_gaps()
    {
        var boxes = CreateBoxes(3);
        canvas.Add(new Row { Anchor = Anchor.TopLeft, Pivot = default, Size = new(100, 10), DistributesEvenly = true, Children = boxes });
        input.Wait();
        Assert.Equal([22.5f, 50, 77.5f], boxes.Select(box => box.CanvasPosition.X));

        boxes[1].Active = false;
        input.Wait();
        Assert.Equal(100 * 2 / 3f + 5 / 3f, boxes[2].CanvasPosition.X, 0.001f);
    }

    [Fact]
    public void Row_that_is_too_long_shrinks_and_grows_again()
    {
        var row = new Row { ShrinksToFit = true, Children = CreateBoxes(10) };
        var frame = canvas.Add(new Box { Size = new(50, 50), Children = [row] });
        input.Wait();
        Assert.Equal(50, row.CanvasArea.Width, 0.001f);
        frame.Width = 400;
        input.Wait();
        Assert.Equal(1, row.Zoom);
    }

    [Theory]
    [InlineData(400, 20, 1)]
    [InlineData(190, 10, 1)]
    [InlineData(118, 2, 1)]
    [InlineData(59, 1, 0.5f)]
    public void Row_reduces_its_gaps_before_it_shrinks(float width, float gap, float zoom)
    {
        var boxes = CreateBoxes(10);
        var row = new Row { Gap = 20, MinGap = 2, ShrinksToFit = true, Children = boxes };
        canvas.Add(new Box { Size = new(width, 50), Children = [row] });
        input.Wait();
        Assert.Equal((gap, zoom), (boxes[1].CanvasArea.X - boxes[0].CanvasArea.Right, row.Zoom));
    }
}
