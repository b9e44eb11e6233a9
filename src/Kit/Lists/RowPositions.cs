namespace Trillium.Kit;

/// <summary>Computes the vertical positions of a list's rows. Assumes that rows of unknown height are as high as the first measured one.</summary>
sealed class RowPositions
{
    const float UnknownHeight = -1;

    float[] heights = [];
    /// <summary>Upper edge of each row. The additional last element is where one more row would begin.</summary>
    float[] tops = [0];
    float? defaultHeight;
    /// <summary>Index of the last element of <see cref="tops"/> that is up to date.</summary>
    int lastValidTop;

    public float Gap
    {
        get;
        set => (field, lastValidTop) = (value, 0);
    }

    public int Count => heights.Length;

    public float TotalHeight => MathF.Max(0, Top(Count) - Gap);

    public void Reset(int count)
    {
        heights = new float[count];
        Array.Fill(heights, UnknownHeight);
        tops = new float[count + 1];
        lastValidTop = 0;
    }

    public float Top(int row)
    {
        for (; lastValidTop < row; lastValidTop++) tops[lastValidTop + 1] = tops[lastValidTop] + HeightOf(lastValidTop) + Gap;
        return tops[row];
    }

    public float Middle(int row) => Top(row) + HeightOf(row) / 2;

    /// <summary>Returns the index of the last row that begins at or before this distance from the top of the list; 0 for a negative
    /// distance.</summary>
    public int RowAt(float y)
    {
        Top(Count);
        var found = Array.BinarySearch(tops, y);
        return Math.Clamp(found < 0 ? ~found - 1 : found, 0, Count - 1);
    }

    /// <summary>Sets the height of a row. Returns whether it differs from the previous or assumed height.</summary>
    public bool SetHeight(int row, float height)
    {
        var previous = HeightOf(row);
        heights[row] = height;
        if (defaultHeight is null) (defaultHeight, lastValidTop) = (height, 0);
        if (height == previous) return false;
        lastValidTop = Math.Min(lastValidTop, row);
        return true;
    }

    float HeightOf(int row) => heights[row] != UnknownHeight ? heights[row] : defaultHeight ?? 120;
}
