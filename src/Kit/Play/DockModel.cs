namespace Trillium.Kit;

/// <summary>The tiles of the dock from left to right, and the rules that decide a level. A tile has its place from the tap on; its picture
/// follows. There is always room for one more, so that no tile is ever lost: a full dock loses the level instead.</summary>
public sealed class DockModel<TTile> where TTile : class, IMatched
{
    readonly List<SlotCase<TTile>> tiles = [];

    public IReadOnlyList<SlotCase<TTile>> Tiles => tiles;

    public int MaxSlot { get; set; } = DockSize.Usual;

    /// <summary>Whether the tiles that belong to no triple take up all places. A triple counts from the tap that completes it.</summary>
    public bool IsFilled => Loose().Count >= MaxSlot;

    /// <summary>Gives a tile its place: right after the others of its kind, else at the end.</summary>
    public SlotCase<TTile> Add(TTile tile)
    {
        var added = new SlotCase<TTile>(tile);
        var last = tiles.FindLastIndex(other => other.Tile.Kind == tile.Kind);
        tiles.Insert(last < 0 ? tiles.Count : last + 1, added);
        return added;
    }

    /// <summary>Three of a kind whose pictures have all come to rest. They are leaving from now on.</summary>
    public SlotCase<TTile>[]? TakeMatch()
    {
        for (var i = 0; i + 3 <= tiles.Count; i++)
        {
            if (!IsMatch(tiles[i], tiles[i + 1], tiles[i + 2])) continue;
            SlotCase<TTile>[] match = [tiles[i], tiles[i + 1], tiles[i + 2]];
            foreach (var each in match) each.State = DockedState.Leaving;
            return match;
        }
        return null;
    }

    public void Remove(SlotCase<TTile>[] match) => tiles.RemoveAll(match.Contains);

    /// <summary>Takes up to this many tiles out again, the rightmost first; those of a complete triple stay.</summary>
    public List<TTile> TakeBack(int count)
    {
        List<TTile> taken = [.. Enumerable.Reverse(Loose()).Take(count)];
        tiles.RemoveAll(docked => taken.Contains(docked.Tile));
        return taken;
    }

    /// <summary>The tiles that belong to no triple: the last of each kind. Where some of five are leaving, the other two stay, wherever they
    /// stand: those tapped first can be the last to arrive.</summary>
    public List<TTile> Loose() =>
        [.. tiles.Where(docked => docked.State != DockedState.Leaving)
            .GroupBy(docked => docked.Tile.Kind)
            .SelectMany(kind => kind.TakeLast(kind.Count() % 3))
            .Select(docked => docked.Tile)];

    static bool IsMatch(SlotCase<TTile> a, SlotCase<TTile> b, SlotCase<TTile> c) =>
        a.State == DockedState.Resting && b.State == DockedState.Resting && c.State == DockedState.Resting
        && a.Tile.Kind == b.Tile.Kind && a.Tile.Kind == c.Tile.Kind;
}
