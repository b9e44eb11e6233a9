namespace Trillium.Kit;

/// <summary>The tiles in the dock, from left to right. A clicked tile gets its position at once; its picture follows.</summary>
public sealed class DockModel<TTile> where TTile : class, IMatchable
{
    readonly List<SlotCase<TTile>> tiles = [];

    public IReadOnlyList<SlotCase<TTile>> Tiles => tiles;

    /// <summary>Number of slots in the dock.</summary>
    public int MaxSlot { get; set; } = DockSize.Default;

    /// <summary>Whether tiles without a match fill the dock. Three of a kind count as a match as soon as the third is clicked.</summary>
    public bool IsFilled => FindUnmatched().Count >= MaxSlot;

    /// <summary>Inserts a tile after the others of its kind, or at the right end if there are none.</summary>
    public SlotCase<TTile> Add(TTile tile)
    {
        var added = new SlotCase<TTile>(tile);
        var lastIndexOfKind = tiles.FindLastIndex(other => other.Tile.Kind == tile.Kind);
        tiles.Insert(lastIndexOfKind < 0 ? tiles.Count : lastIndexOfKind + 1, added);
        return added;
    }

    /// <summary>Returns three adjacent tiles of a kind whose pictures have arrived, and marks them as leaving. Null if there are none.</summary>
    public SlotCase<TTile>[]? MarkMatch()
    {
        for (var i = 0; i + 3 <= tiles.Count; i++)
        {
            if (!IsRestingMatch(tiles[i], tiles[i + 1], tiles[i + 2])) continue;
            SlotCase<TTile>[] match = [tiles[i], tiles[i + 1], tiles[i + 2]];
            foreach (var each in match) each.State = DockedState.Leaving;
            return match;
        }
        return null;
    }

    public void Remove(SlotCase<TTile>[] match) => tiles.RemoveAll(match.Contains);

    /// <summary>Removes and returns up to this many tiles, the rightmost first. Complete matches stay.</summary>
    public List<TTile> TakeBack(int count)
    {
        List<TTile> taken = [.. Enumerable.Reverse(FindUnmatched()).Take(count)];
        tiles.RemoveAll(docked => taken.Contains(docked.Tile));
        return taken;
    }

    /// <summary>Returns the tiles that do not belong to a match: of five tiles of a kind, two. Tiles that are leaving do not count.</summary>
    public List<TTile> FindUnmatched() =>
        [.. tiles.Where(docked => docked.State != DockedState.Leaving)
            .GroupBy(docked => docked.Tile.Kind)
            .SelectMany(tilesOfKind => tilesOfKind.TakeLast(tilesOfKind.Count() % 3))
            .Select(docked => docked.Tile)];

    static bool IsRestingMatch(SlotCase<TTile> a, SlotCase<TTile> b, SlotCase<TTile> c) =>
        a.State == DockedState.Resting && b.State == DockedState.Resting && c.State == DockedState.Resting
        && a.Tile.Kind == b.Tile.Kind && a.Tile.Kind == c.Tile.Kind;
}
