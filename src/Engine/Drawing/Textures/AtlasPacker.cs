namespace Trillium.Engine;

/// <summary>Allocates areas of an atlas for textures. Places those of similar height in the same row.</summary>
sealed class AtlasPacker(int width, int height)
{
    readonly List<AtlasShelf> shelves = [new(0, height, width)];

    /// <summary>Allocates a free area, preferably in a row of similar height. Null if none is large enough.</summary>
    public AtlasSlot? TryAllocate(int width, int height)
    {
        if (shelves.Where(shelf => shelf.Height >= height && shelf.HasRoom(width)).MinBy(GetRank) is not { } best) return null;
        if (best.IsEmpty && best.Height > height) Split(best, height);
        return new(best.Allocate(width), best.Y, width, height);

        (int Priority, int Height) GetRank(AtlasShelf shelf) => (shelf.IsEmpty ? 1 : shelf.Height <= height + height / 4 + 4 ? 0 : 2, shelf.Height);
    }

    public void Free(AtlasSlot slot)
    {
        var index = shelves.FindIndex(shelf => shelf.Y == slot.Y);
        shelves[index].Free(slot.X, slot.Width);
        if (!shelves[index].IsEmpty) return;
        if (index + 1 < shelves.Count && shelves[index + 1].IsEmpty) Join(index);
        if (index > 0 && shelves[index - 1].IsEmpty) Join(index - 1);
    }

    void Split(AtlasShelf shelf, int upperHeight)
    {
        shelves.Insert(shelves.IndexOf(shelf) + 1, new(shelf.Y + upperHeight, shelf.Height - upperHeight, width));
        shelf.Height = upperHeight;
    }

    void Join(int upperIndex)
    {
        shelves[upperIndex].Height += shelves[upperIndex + 1].Height;
        shelves.RemoveAt(upperIndex + 1);
    }
}
