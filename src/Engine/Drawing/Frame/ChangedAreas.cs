using System.Numerics;
using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Finds out where a frame may look different from the last one, before it is drawn. The window falls into cells; what is drawn on
/// each of them in which order is kept as one number.</summary>
sealed class ChangedAreas
{
    /// <summary>About so many cells lie one above the other.</summary>
    const int Rows = 120;
    /// <summary>This many pixels may be drawn needlessly to have one area fewer.</summary>
    const int Slack = 2000;

    readonly List<Clip> areas = [];
    ulong[] cells = [], formerCells = [];
    int width, height, side = 1, columns;

    /// <summary>Starts a frame of this size in pixels.</summary>
    public void Begin(int width, int height)
    {
        if ((this.width, this.height) != (width, height))
        {
            (this.width, this.height) = (width, height);
            side = Math.Max(1, height / Rows);
            columns = Count(width);
            cells = new ulong[columns * Count(height)];
            formerCells = new ulong[cells.Length];
        }
        (cells, formerCells) = (formerCells, cells);
        Array.Clear(cells);
    }

    /// <summary>Notes something to be drawn within these pixels; the look tells it from everything that looks otherwise.</summary>
    public void Add(in Clip pixels, ulong look)
    {
        if (pixels.Width <= 0 || pixels.Height <= 0) return;
        int left = pixels.X / side, right = (pixels.Right - 1) / side, bottom = (pixels.Bottom - 1) / side;
        // What was there counts 33 times, so that the order matters; several cells are worked out at once.
        var looks = new Vector<ulong>(look);
        for (var row = pixels.Y / side; row <= bottom; row++)
        {
            var touched = cells.AsSpan(row * columns + left, right - left + 1);
            var parts = MemoryMarshal.Cast<ulong, Vector<ulong>>(touched);
            foreach (ref var part in parts) part = (part << 5) + part + looks;
            foreach (ref var cell in touched[(parts.Length * Vector<ulong>.Count)..]) cell = (cell << 5) + cell + look;
        }
    }

    /// <summary>The areas in which something changed. They may overlap.</summary>
    public ReadOnlySpan<Clip> Find()
    {
        areas.Clear();
        for (int start = 0, y = 0; start < cells.Length; start += columns, y += side)
        {
            var row = cells.AsSpan(start, columns);
            var former = formerCells.AsSpan(start, columns);
            for (var end = 0; end < columns;)
            {
                var same = row[end..].CommonPrefixLength(former[end..]);
                var first = end + same;
                if (first == columns) break;
                for (end = first + 1; end < columns && row[end] != former[end];) end++;
                Join(new(first * side, y, Math.Min(end * side, width) - first * side, Math.Min(side, height - y)));
            }
        }
        return CollectionsMarshal.AsSpan(areas);
    }

    void Join(in Clip found)
    {
        foreach (ref var area in CollectionsMarshal.AsSpan(areas))
        {
            var both = area.Join(found);
            if (both.Size > area.Size + found.Size + Slack) continue;
            area = both;
            return;
        }
        areas.Add(found);
    }

    int Count(int pixels) => (pixels + side - 1) / side;
}
