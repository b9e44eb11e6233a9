using System.Numerics;
using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Finds the areas in which a frame differs from the last one (dirty rectangles), before it is drawn. Divides the window into cells, and
/// computes a hash of everything drawn on each cell.</summary>
sealed class ChangedAreas
{
    /// <summary>The approximate number of cells from top to bottom.</summary>
    const int Rows = 120;
    /// <summary>Two areas are joined if that adds fewer pixels than this.</summary>
    const int MaxExtraPixels = 2000;

    readonly List<PixelRect> areas = [];
    ulong[] cells = [], previousCells = [];
    int width, height, cellSize = 1, columns;

    /// <summary>Starts a frame of this size in pixels.</summary>
    public void Begin(int width, int height)
    {
        if ((this.width, this.height) != (width, height))
        {
            (this.width, this.height) = (width, height);
            cellSize = Math.Max(1, height / Rows);
            columns = Count(width);
            cells = new ulong[columns * Count(height)];
            previousCells = new ulong[cells.Length];
        }
        (cells, previousCells) = (previousCells, cells);
        Array.Clear(cells);
    }

    /// <summary>Adds something that will be drawn on these pixels. The hash must cover everything that affects how it looks.</summary>
    public void Add(in PixelRect pixels, ulong hash)
    {
        if (pixels.Width <= 0 || pixels.Height <= 0) return;
        int left = pixels.X / cellSize, right = (pixels.Right - 1) / cellSize, bottom = (pixels.Bottom - 1) / cellSize;
        // Multiplying by 33 makes the order matter. A vector processes several cells at once.
        var hashes = new Vector<ulong>(hash);
        for (var row = pixels.Y / cellSize; row <= bottom; row++)
        {
            var touched = cells.AsSpan(row * columns + left, right - left + 1);
            var parts = MemoryMarshal.Cast<ulong, Vector<ulong>>(touched);
            foreach (ref var part in parts) part = (part << 5) + part + hashes;
            foreach (ref var cell in touched[(parts.Length * Vector<ulong>.Count)..]) cell = (cell << 5) + cell + hash;
        }
    }

    /// <summary>Returns the changed areas. They may overlap.</summary>
    public ReadOnlySpan<PixelRect> Find()
    {
        areas.Clear();
        for (int start = 0, y = 0; start < cells.Length; start += columns, y += cellSize)
        {
            var row = cells.AsSpan(start, columns);
            var previousRow = previousCells.AsSpan(start, columns);
            for (var end = 0; end < columns;)
            {
                var same = row[end..].CommonPrefixLength(previousRow[end..]);
                var first = end + same;
                if (first == columns) break;
                for (end = first + 1; end < columns && row[end] != previousRow[end];) end++;
                Join(new(first * cellSize, y, Math.Min(end * cellSize, width) - first * cellSize, Math.Min(cellSize, height - y)));
            }
        }
        return CollectionsMarshal.AsSpan(areas);
    }

    void Join(in PixelRect found)
    {
        foreach (ref var area in CollectionsMarshal.AsSpan(areas))
        {
            var union = area.Union(found);
            if (union.PixelCount > area.PixelCount + found.PixelCount + MaxExtraPixels) continue;
            area = union;
            return;
        }
        areas.Add(found);
    }

    int Count(int pixels) => (pixels + cellSize - 1) / cellSize;
}
