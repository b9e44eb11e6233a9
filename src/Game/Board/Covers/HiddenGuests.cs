using System.Numerics;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Hides guests under leaves on tiles of one kind. Each tile taken removes a leaf from the others; a guest is found if its tile is taken
/// before the last leaf is gone.</summary>
public sealed class HiddenGuests
{
    /// <summary>Maximum number of tiles of the chosen kind. A more frequent kind is used only if there is no other.</summary>
    const int MaxTiles = 9;

    /// <summary>Seconds between two leaves that fly off after the same tap.</summary>
    const float LeafInterval = 0.06f;

    readonly LevelController level;
    readonly ITileGuests guests;

    public HiddenGuests(LevelController level, ITileGuests guests, LevelSnapshot? saved = null)
    {
        (this.level, this.guests, Guest) = (level, guests, guests.Guest);
        TileBehavior[] tiles = saved is null
            ? [.. PickTilesByPriorityIconGroup(level.Board.Tiles, level.Game.Random).Take(guests.MaxCount)]
            : [.. level.Board.Tiles.Zip(saved.Board).Where(tile => tile.Second.Leaves > 0).Select(tile => tile.First)];
        foreach (var tile in tiles) tile.InitWCState(Guest);
        foreach (var (tile, savedTile) in level.Board.Tiles.Zip(saved?.Board ?? [])) tile.HiddenGuest?.ReduceLeaves(savedTile.Leaves);
        level.TileTaken += OnTileTaken;
        (Count, FoundCount) = (saved?.Guests ?? tiles.Length, saved?.GuestsFound ?? 0);
        guests.OnEnterGame(Count);
        for (var found = 0; found < FoundCount; found++) guests.OnMatch();
    }

    /// <summary>Raised when a guest is found, with its position on the canvas.</summary>
    public event Action<Vector2>? Found;

    public TileGuest Guest { get; }

    /// <summary>Guests in the level at its start.</summary>
    public int Count { get; }

    public int FoundCount { get; private set; }

    /// <summary>Returns all tiles of a random kind that have no obstacle and form complete triples.</summary>
    public static IReadOnlyList<TileBehavior> PickTilesByPriorityIconGroup(IEnumerable<TileBehavior> tiles, Random random)
    {
        List<TileBehavior>[] kinds = [.. tiles.Where(tile => tile.Effect is null or StackTileEffect)
            .GroupBy(tile => tile.TileData, (_, kind) => kind.ToList()).Where(kind => kind.Count % 3 == 0)];
        List<TileBehavior>[] small = [.. kinds.Where(kind => kind.Count <= MaxTiles)];
        return small.Length > 0 ? small[random.Next(small.Length)] : kinds.FirstOrDefault() ?? [];
    }

    void OnTileTaken(TileBehavior taken)
    {
        if (taken.IsWCTile)
        {
            taken.HiddenGuest!.RevealGuest();
            Sounds.I.Play("guestFound");
            FoundCount++;
            guests.OnMatch();
            Found?.Invoke(taken.CanvasPosition);
        }
        var (delay, isAnyGone) = (0f, false);
        foreach (var tile in level.Board.Tiles)
        {
            if (tile is not { IsUncovered: true, HiddenGuest: { LeafCount: > 0 } guest }) continue;
            guest.RemoveLeaf(delay);
            isAnyGone |= guest.LeafCount == 0;
            delay += LeafInterval;
        }
        if (delay > 0) Sounds.I.Play(isAnyGone ? "guestGone" : "leafLoose");
    }
}
