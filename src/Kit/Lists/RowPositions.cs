namespace Trillium.Kit;

/// <summary>Computes the vertical positions of a list's rows. Rows never shown are assumed to be as high as the first one shown.</summary>
sealed class RowPositions
{
    const float UnknownHeight = -1;

    float[] heights = [];
    /// <summary>Contains one more element than there are rows: the end of the last row.</summary>
    float[] tops = [0];
    float? defaultHeight;
    /// <summary>Number of rows whose position is up to date.</summary>
    int validTops;

    public float Gap
    {
        get;
        set => (field, validTops) = (value, 0);
    }

    public int Count => heights.Length;

    public float Length => MathF.Max(0, Top(Count) - Gap);

    public void Reset(int count)
    {
        heights = new float[count];
        Array.Fill(heights, UnknownHeight);
        tops = new float[count + 1];
        validTops = 0;
    }

    public float Top(int row)
    {
        for (; validTops < row; validTops++) tops[validTops + 1] = tops[validTops] + HeightOf(validTops) + Gap;
        return tops[row];
    }

    public float Middle(int row) => Top(row) + HeightOf(row) / 2;

    /// <summary>Returns the row at this height, or the nearest one.</summary>
    public int RowAt(float y)
    {
        Top(Count);
        var found = Array.BinarySearch(tops, y);
        return Math.Clamp(found < 0 ? ~found - 1 : found, 0, Count - 1);
    }

    /// <summary>Sets the height of a row. Returns whether that moves the rows after it.</summary>
    public bool SetHeight(int row, float height)
    {
        var previous = HeightOf(row);
        heights[row] = height;
        if (defaultHeight is null) (defaultHeight, validTops) = (height, 0);
        if (height == previous) return false;
        validTops = Math.Min(validTops, row);
        return true;
    }

    float HeightOf(int row) => heights[row] != UnknownHeight ? heights[row] : defaultHeight ?? 120;
}
