using System.Numerics;

namespace Trillium.Engine;

/// <summary>Counts the changes of each tile of a texture, so that only changed tiles need to be drawn again.</summary>
sealed class TextureTiles
{
    const int Columns = 36, Rows = 64;
    readonly int[] versions = new int[Columns * Rows];

    /// <param name="area">As fractions of the texture's size.</param>
    public void MarkChanged(Rect area)
    {
        int left = Math.Max(0, (int)(area.X * Columns)), right = Math.Min(Columns - 1, (int)(area.Right * Columns));
        int top = Math.Max(0, (int)(area.Y * Rows)), bottom = Math.Min(Rows - 1, (int)(area.Bottom * Rows));
        for (var row = top; row <= bottom; row++)
            for (var column = left; column <= right; column++) versions[row * Columns + column]++;
    }

    /// <summary>Adds a hash for each tile at its position in the window. <paramref name="hash"/> covers what the tiles have in common.</summary>
    /// <param name="corners">The corners of the texture in the window, clockwise from the upper left.</param>
    public void AddTo(ChangedAreas changes, in PixelRect clip, ReadOnlySpan<Vertex> corners, ulong hash)
    {
        var start = corners[0].Position;
        Vector2 columnStep = (corners[1].Position - start) / Columns, rowStep = (corners[3].Position - start) / Rows;
        for (var i = 0; i < versions.Length; i++)
        {
            var corner = start + i % Columns * columnStep + i / Columns * rowStep;
            changes.Add(clip.GetPixelsUnder(corner, corner + columnStep, corner + columnStep + rowStep, corner + rowStep), hash + (uint)versions[i]);
        }
    }
}
