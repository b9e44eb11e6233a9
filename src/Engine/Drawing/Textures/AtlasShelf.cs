namespace Trillium.Engine;

/// <summary>A row of an atlas. Its gaps are the free areas, from left to right.</summary>
sealed class AtlasShelf(int y, int height, int width)
{
    readonly List<(int X, int Width)> gaps = [(0, width)];

    public int Y { get; } = y;
    public int Height { get; set; } = height;
    public bool IsEmpty => gaps is [var gap] && gap.Width == width;

    public bool HasRoom(int neededWidth) => gaps.Exists(gap => gap.Width >= neededWidth);

    public int Allocate(int neededWidth)
    {
        var index = gaps.FindIndex(gap => gap.Width >= neededWidth);
        var (x, gapWidth) = gaps[index];
        if (gapWidth == neededWidth) gaps.RemoveAt(index);
        else gaps[index] = (x + neededWidth, gapWidth - neededWidth);
        return x;
    }

    public void Free(int x, int freedWidth)
    {
        var index = gaps.FindIndex(gap => gap.X > x);
        if (index < 0) index = gaps.Count;
        gaps.Insert(index, (x, freedWidth));
        if (index + 1 < gaps.Count && x + freedWidth == gaps[index + 1].X) Join(index);
        if (index > 0 && gaps[index - 1].X + gaps[index - 1].Width == x) Join(index - 1);
    }

    void Join(int leftIndex)
    {
        gaps[leftIndex] = (gaps[leftIndex].X, gaps[leftIndex].Width + gaps[leftIndex + 1].Width);
        gaps.RemoveAt(leftIndex + 1);
    }
}
