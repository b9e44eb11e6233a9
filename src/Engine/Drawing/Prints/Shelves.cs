namespace Trillium.Engine;

/// <summary>Finds places for prints on a sheet, in rows of about their height, and takes them back.</summary>
sealed class Shelves(int width, int height)
{
    readonly List<Shelf> shelves = [new(0, height, width)];

    /// <summary>A free place on the lowest shelf that fits well, else on a new one; none when there is no room.</summary>
    public Spot? Place(int width, int height)
    {
        Shelf? best = null;
        foreach (var shelf in shelves)
        {
            var isFit = shelf.Height >= height && (shelf.IsEmpty || shelf.Height <= height + height / 4 + 4) && shelf.HasRoom(width);
            if (isFit && (best is null || (shelf.IsEmpty, shelf.Height).CompareTo((best.IsEmpty, best.Height)) < 0)) best = shelf;
        }
        if (best is null) return null;
        if (best.IsEmpty && best.Height > height) Split(best, height);
        return new(best.Take(width), best.Y, width);
    }

    public void Free(Spot spot)
    {
        var index = shelves.FindIndex(shelf => shelf.Y == spot.Y);
        shelves[index].Free(spot.X, spot.Width);
        if (!shelves[index].IsEmpty) return;
        if (index + 1 < shelves.Count && shelves[index + 1].IsEmpty) Join(index);
        if (index > 0 && shelves[index - 1].IsEmpty) Join(index - 1);
    }

    void Split(Shelf shelf, int upperHeight)
    {
        shelves.Insert(shelves.IndexOf(shelf) + 1, new(shelf.Y + upperHeight, shelf.Height - upperHeight, width));
        shelf.Height = upperHeight;
    }

    void Join(int upper)
    {
        shelves[upper].Height += shelves[upper + 1].Height;
        shelves.RemoveAt(upper + 1);
    }
}
