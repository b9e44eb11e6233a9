namespace Trillium.Engine;

/// <summary>Finds places for textures on an atlas, in rows of about their height, and takes them back.</summary>
sealed class AtlasPacker(int width, int height)
{
    readonly List<AtlasShelf> shelves = [new(0, height, width)];

    /// <summary>A free place on a shelf of about that height, else on a new one, else on any that is high enough.</summary>
    public AtlasSlot? Place(int width, int height)
    {
        if (shelves.Where(shelf => shelf.Height >= height && shelf.HasRoom(width)).MinBy(Unfitness) is not { } best) return null;
        if (best.IsEmpty && best.Height > height) Split(best, height);
        return new(best.Take(width), best.Y, width, height);

        (int Kind, int Height) Unfitness(AtlasShelf shelf) =>
            (shelf.IsEmpty ? 1 : shelf.Height <= height + height / 4 + 4 ? 0 : 2, shelf.Height);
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

    void Join(int upper)
    {
        shelves[upper].Height += shelves[upper + 1].Height;
        shelves.RemoveAt(upper + 1);
    }
}
