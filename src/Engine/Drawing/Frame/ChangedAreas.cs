using System.Numerics;
using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Finds the areas in which a frame differs from the last one (dirty rectangles). Compares hashes of what is drawn on each cell of a
/// grid.</summary>
sealed class ChangedAreas
{
    /// <summary>The approximate number of cells from top to bottom.</summary>
    const int Rows = 120;
    /// <summary>Two areas are joined if that adds at most this many pixels.</summary>
    const int MaxExtraPixels = 2000;

    readonly List<PixelRect> areas = [];
    ulong[] cellHashes = [], previousCellHashes = [];
    int width, height, cellSize = 1, columns;

    /// <summary>Starts a frame of this size in pixels.</summary>
    public void Begin(int width, int height)
    {
        if ((this.width, this.height) != (width, height))
        {
            (this.width, this.height) = (width, height);
            cellSize = Math.Max(1, height / Rows);
            columns = CountCells(width);
            cellHashes = new ulong[columns * CountCells(height)];
            previousCellHashes = new ulong[cellHashes.Length];
        }
        (cellHashes, previousCellHashes) = (previousCellHashes, cellHashes);
        Array.Clear(cellHashes);
    }

    /// <summary>Adds something that will be drawn on these pixels. The hash must cover its look and its exact position.</summary>
    public void Add(in PixelRect pixels, ulong hash)
    {
        if (pixels.Width <= 0 || pixels.Height <= 0) return;
        int firstColumn = pixels.X / cellSize, lastColumn = (pixels.Right - 1) / cellSize, lastRow = (pixels.Bottom - 1) / cellSize;
        // Multiplying a cell's hash by 33 before each addition makes the drawing order matter.
        var hashVector = new Vector<ulong>(hash);
        for (var row = pixels.Y / cellSize; row <= lastRow; row++)
        {
            var touchedCells = cellHashes.AsSpan(row * columns + firstColumn, lastColumn - firstColumn + 1);
            var vectors = MemoryMarshal.Cast<ulong, Vector<ulong>>(touchedCells);
            foreach (ref var vector in vectors) vector = (vector << 5) + vector + hashVector;
            foreach (ref var cellHash in touchedCells[(vectors.Length * Vector<ulong>.Count)..]) cellHash = (cellHash << 5) + cellHash + hash;
        }
    }

    /// <summary>The areas found last. They may overlap.</summary>
    public ReadOnlySpan<PixelRect> Areas => CollectionsMarshal.AsSpan(areas);

    /// <summary>Finds and returns the changed areas.</summary>
    public ReadOnlySpan<PixelRect> Find()
    {
        areas.Clear();
        for (int rowStart = 0, y = 0; rowStart < cellHashes.Length; rowStart += columns, y += cellSize)
        {
            var row = cellHashes.AsSpan(rowStart, columns);
            var previousRow = previousCellHashes.AsSpan(rowStart, columns);
            for (var changedEnd = 0; changedEnd < columns;)
            {
                var unchangedCount = row[changedEnd..].CommonPrefixLength(previousRow[changedEnd..]);
                var firstChanged = changedEnd + unchangedCount;
                if (firstChanged == columns) break;
                for (changedEnd = firstChanged + 1; changedEnd < columns && row[changedEnd] != previousRow[changedEnd];) changedEnd++;
                AddOrJoin(new(
                    firstChanged * cellSize, y, Math.Min(changedEnd * cellSize, width) - firstChanged * cellSize, Math.Min(cellSize, height - y)));
            }
        }
        return Areas;
    }

    void AddOrJoin(in PixelRect found)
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

    int CountCells(int pixels) => (pixels + cellSize - 1) / cellSize;
}
