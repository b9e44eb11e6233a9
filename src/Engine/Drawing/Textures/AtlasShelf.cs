namespace Trillium.Engine;

/// <summary>A row of an atlas, with its gaps from left to right.</summary>
sealed class AtlasShelf(int y, int height, int width)
{
    readonly List<(int X, int Width)> gaps = [(0, width)];

    public int Y { get; } = y;
    public int Height { get; set; } = height;
    public bool IsEmpty => gaps is [var gap] && gap.Width == width;

    public bool HasRoom(int needed) => gaps.Exists(gap => gap.Width >= needed);

    public int Allocate(int needed)
    {
        var index = gaps.FindIndex(gap => gap.Width >= needed);
        var (x, available) = gaps[index];
        if (available == needed) gaps.RemoveAt(index);
        else gaps[index] = (x + needed, available - needed);
        return x;
    }

    public void Free(int x, int freed)
    {
        var index = gaps.FindIndex(gap => gap.X > x);
        if (index < 0) index = gaps.Count;
        gaps.Insert(index, (x, freed));
        if (index + 1 < gaps.Count && x + freed == gaps[index + 1].X) Join(index);
        if (index > 0 && gaps[index - 1].X + gaps[index - 1].Width == x) Join(index - 1);
    }

    void Join(int left)
    {
        gaps[left] = (gaps[left].X, gaps[left].Width + gaps[left + 1].Width);
        gaps.RemoveAt(left + 1);
    }
}
