namespace Trillium.Kit;

/// <summary>Where the rows of a list begin, counted from the top of the first.
/// One that was never seen counts as high as the first that was.</summary>
sealed class RowPlaces
{
    const float Unseen = -1;

    float[] heights = [];
    /// <summary>One more than there are rows: the last is where the next one would begin.</summary>
    float[] tops = [0];
    float? usual;
    /// <summary>Up to this row the tops hold; what follows has moved since.</summary>
    int settled;

    public float Gap
    {
        get;
        set => (field, settled) = (value, 0);
    }

    public int Count => heights.Length;

    public float Length => MathF.Max(0, Top(Count) - Gap);

    public void Reset(int count)
    {
        heights = new float[count];
        Array.Fill(heights, Unseen);
        tops = new float[count + 1];
        settled = 0;
    }

    public float Top(int row)
    {
        for (; settled < row; settled++) tops[settled + 1] = tops[settled] + HeightOf(settled) + Gap;
        return tops[row];
    }

    public float Middle(int row) => Top(row) + HeightOf(row) / 2;

    /// <summary>The row that lies at this height, or the nearest.</summary>
    public int RowAt(float y)
    {
        Top(Count);
        var found = Array.BinarySearch(tops, y);
        return Math.Clamp(found < 0 ? ~found - 1 : found, 0, Count - 1);
    }

    /// <summary>Notes how high a row is; tells whether others have moved by that.</summary>
    public bool SetHeight(int row, float height)
    {
        var former = HeightOf(row);
        heights[row] = height;
        if (usual is null) (usual, settled) = (height, 0);
        if (height == former) return false;
        settled = Math.Min(settled, row);
        return true;
    }

    float HeightOf(int row) => heights[row] != Unseen ? heights[row] : usual ?? 120;
}
