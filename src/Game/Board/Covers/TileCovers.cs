using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Hides guests in one kind of a level's tiles. Every tile taken blows a leaf off the others; who takes a tile in time finds its
/// guest.</summary>
sealed class TileCovers
{
    /// <summary>So many tiles of one kind are fit to hide guests; a larger kind only serves where there is none of these.</summary>
    const int Most = 9;

    readonly ITileGuests challenge;
    readonly List<TileBehavior> hidden;

    public TileCovers(LevelController level, ITileGuests challenge, string guest)
    {
        this.challenge = challenge;
        hidden = [.. PickTilesByPriorityIconGroup(level.Board.Tiles, level.Game.Random)];
        foreach (var tile in hidden) tile.InitWCState(guest);
        level.TileTaken += OnTileTaken;
        challenge.OnEnterGame(hidden.Count);
    }

    /// <summary>All plain tiles of one kind, of which there must be whole triples.</summary>
    public static IReadOnlyList<TileBehavior> PickTilesByPriorityIconGroup(IEnumerable<TileBehavior> tiles, Random random)
    {
        List<TileBehavior>[] kinds = [.. tiles.Where(tile => tile.Effect is null or StackTileEffect)
            .GroupBy(tile => tile.TileData, (_, kind) => kind.ToList()).Where(kind => kind.Count % 3 == 0)];
        List<TileBehavior>[] small = [.. kinds.Where(kind => kind.Count <= Most)];
        return small.Length > 0 ? small[random.Next(small.Length)] : kinds.FirstOrDefault() ?? [];
    }

    void OnTileTaken(TileBehavior taken)
    {
        if (hidden.Remove(taken) && taken.Leaves is { Count: > 0 } cover)
        {
            while (cover.Count > 0) cover.Break();
            challenge.OnMatch(taken.Position);
        }
        foreach (var tile in hidden)
            if (tile is { IsUncovered: true, Leaves: { Count: > 0 } left }) left.Break();
    }
}
