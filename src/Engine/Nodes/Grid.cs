using System.Numerics;

namespace Trillium.Engine;

/// <summary>Sets its children in lines of cells of one size, skipping those switched off, and takes the size of all.</summary>
public class Grid(string name = "") : LayoutBox(name)
{
    public Vector2 Cell { get; set; } = new(100, 100);
    public Vector2 Gap { get; set; }

    /// <summary>How many stand in a line; unset, as many as <see cref="Lines"/> need.</summary>
    public int Columns { get; set; }

    /// <summary>The number of lines where the columns are not set.</summary>
    public int Lines { get; set; } = 1;

    /// <summary>Where the last line stands when it is not full.</summary>
    public TextAlign LastLine { get; set; } = TextAlign.Center;

    public override void Arrange()
    {
        var count = 0;
        foreach (var child in ChildList)
            if (child is Box { Active: true }) count++;
        var columns = Math.Max(1, Columns > 0 ? Math.Min(Columns, count) : (count + Lines - 1) / Math.Max(1, Lines));
        var lines = (count + columns - 1) / columns;
        var step = Cell + Gap;
        Size = Vector2.Max(default, new Vector2(columns, lines) * step - Gap);

        var free = (lines * columns - count) * step.X;
        var indent = LastLine switch { TextAlign.Left => 0, TextAlign.Right => free, _ => free / 2 };
        var at = 0;
        foreach (var child in ChildList)
        {
            if (child is not Box { Active: true } box) continue;
            var (line, column) = (at / columns, at % columns);
            box.Anchor = Anchor.TopLeft;
            box.Position = new Vector2(column, line) * step + Cell / 2 + new Vector2(line == lines - 1 ? indent : 0, 0)
                + (box.Pivot - new Vector2(0.5f)) * box.Area.Size * box.Scale;
            at++;
        }
    }
}
