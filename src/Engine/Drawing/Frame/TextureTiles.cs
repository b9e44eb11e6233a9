using System.Numerics;

namespace Trillium.Engine;

/// <summary>A texture that is drawn on while it can be seen falls into patches, each with a number that tells whether it still looks the
/// same.</summary>
sealed class Patches
{
    const int Columns = 36, Rows = 64;
    readonly int[] versions = new int[Columns * Rows];

    /// <summary>Notes that something looks different now.</summary>
    /// <param name="area">In shares of the texture.</param>
    public void Change(Rect area)
    {
        int left = Math.Max(0, (int)(area.X * Columns)), right = Math.Min(Columns - 1, (int)(area.Right * Columns));
        int top = Math.Max(0, (int)(area.Y * Rows)), bottom = Math.Min(Rows - 1, (int)(area.Bottom * Rows));
        for (var row = top; row <= bottom; row++)
            for (var column = left; column <= right; column++) versions[row * Columns + column]++;
    }

    /// <summary>Tells what each patch looks like on the window.</summary>
    /// <param name="corners">Those of the texture, clockwise from the upper left.</param>
    /// <param name="look">What all patches share.</param>
    public void AddTo(ChangedAreas changes, in Clip clip, ReadOnlySpan<Vertex> corners, ulong look)
    {
        var start = corners[0].Position;
        Vector2 across = (corners[1].Position - start) / Columns, down = (corners[3].Position - start) / Rows;
        for (var i = 0; i < versions.Length; i++)
        {
            var corner = start + i % Columns * across + i / Columns * down;
            changes.Add(clip.Under(corner, corner + across, corner + across + down, corner + down), look + (uint)versions[i]);
        }
    }
}
