using System.Numerics;

namespace Trillium.Engine;

/// <summary>Arranges its active children in cells of equal size. Its own size is that of all cells together.</summary>
public class Grid(string name = "") : LayoutBox(name)
{
    public Vector2 CellSize { get; set; } = new(100, 100);
    public Vector2 Gap { get; set; }

    /// <summary>Maximum number of columns. If 0, the number follows from <see cref="Rows"/>.</summary>
    public int Columns { get; set; }

    /// <summary>Maximum number of rows, used if <see cref="Columns"/> is 0.</summary>
    public int Rows { get; set; } = 1;

    /// <summary>The alignment of the last row if it is not full.</summary>
    public TextAlign LastRowAlign { get; set; } = TextAlign.Center;

    public override void Arrange()
    {
        var count = 0;
        foreach (var child in ChildList)
            if (child is Box { Active: true }) count++;
        var columns = Math.Max(1, Columns > 0 ? Math.Min(Columns, count) : (count + Rows - 1) / Math.Max(1, Rows));
        var rows = (count + columns - 1) / columns;
        var step = CellSize + Gap;
        Size = Vector2.Max(default, new Vector2(columns, rows) * step - Gap);

        var freeWidth = (rows * columns - count) * step.X;
        var indent = LastRowAlign switch { TextAlign.Left => 0, TextAlign.Right => freeWidth, _ => freeWidth / 2 };
        var index = 0;
        foreach (var child in ChildList)
        {
            if (child is not Box { Active: true } box) continue;
            var (row, column) = (index / columns, index % columns);
            box.Anchor = Anchor.TopLeft;
            box.Position = new Vector2(column, row) * step + CellSize / 2 + new Vector2(row == rows - 1 ? indent : 0, 0)
                + (box.Pivot - new Vector2(0.5f)) * box.Area.Size * box.Scale;
            index++;
        }
    }
}
