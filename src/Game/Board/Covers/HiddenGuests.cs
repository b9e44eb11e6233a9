using System.Numerics;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Hides guests, such as ladybirds, under leaves on tiles. With each tile taken, guests on uncovered tiles lose a leaf. The player has to
/// take a guest's tile before its last leaf is gone.</summary>
public sealed class HiddenGuests
{
    /// <summary>Maximum number of tiles of the chosen kind. A more frequent kind is used only if there is no other.</summary>
    const int MaxTiles = 9;

    /// <summary>Seconds between two leaves that fly off after a tile was taken.</summary>
    const float LeafInterval = 0.06f;

    readonly LevelController level;
    readonly ITileGuests feature;

    public HiddenGuests(LevelController level, ITileGuests feature, LevelSnapshot? saved = null)
    {
        (this.level, this.feature, Guest) = (level, feature, feature.Guest);
        TileBehavior[] tiles = saved is null
            ? [.. PickTilesByPriorityIconGroup(level.Board.Tiles, level.Game.Random).Take(feature.MaxCount)]
            : [.. level.Board.Tiles.Zip(saved.Board).Where(tile => tile.Second.Leaves > 0).Select(tile => tile.First)];
        foreach (var tile in tiles) tile.InitWCState(Guest);
        foreach (var (tile, savedTile) in level.Board.Tiles.Zip(saved?.Board ?? [])) tile.HiddenGuest?.ReduceLeaves(savedTile.Leaves);
        level.TileTaken += OnTileTaken;
        (Count, FoundCount) = (saved?.Guests ?? tiles.Length, saved?.GuestsFound ?? 0);
        feature.OnEnterGame(tiles.Length);
        // Earlier versions saved no points.
        feature.Points = Math.Max(FoundCount, saved?.GuestPoints ?? 0);
    }

    /// <summary>Raised when a guest is found, with its position on the canvas.</summary>
    public event Action<Vector2>? Found;

    public TileGuest Guest { get; }

    public string Id => feature.Id;

    /// <summary>Number of guests at the start of the level.</summary>
    public int Count { get; }

    public int FoundCount { get; private set; }

    public int Points => feature.Points;

    /// <summary>Returns the tiles of one kind. Ignores tiles with an obstacle other than a stack.</summary>
    public static IReadOnlyList<TileBehavior> PickTilesByPriorityIconGroup(IEnumerable<TileBehavior> tiles, Random random)
    {
        List<TileBehavior>[] kinds = [.. tiles.Where(tile => tile.Effect is null or StackTileEffect)
            .GroupBy(tile => tile.TileData, (_, kind) => kind.ToList()).Where(kind => kind.Count % 3 == 0)];
        List<TileBehavior>[] smallKinds = [.. kinds.Where(kind => kind.Count <= MaxTiles)];
        return smallKinds.Length > 0 ? smallKinds[random.Next(smallKinds.Length)] : kinds.FirstOrDefault() ?? [];
    }

    void OnTileTaken(TileBehavior taken)
    {
        if (taken.IsWCTile)
        {
            taken.HiddenGuest!.RemoveGuest();
            Sounds.I.Play("guestFound");
            FoundCount++;
            feature.OnGuestFound();
            Found?.Invoke(taken.CanvasPosition);
        }
        var (delay, isAnyGuestGone) = (0f, false);
        foreach (var tile in level.Board.Tiles)
        {
            // Skip tiles that the magnet is taking: their guests count as found.
            if (tile is not { IsUncovered: true, IsSubmitted: false, HiddenGuest: { LeafCount: > 0 } guest }) continue;
            guest.RemoveLeaf(delay);
            isAnyGuestGone |= guest.LeafCount == 0;
            delay += LeafInterval;
        }
        if (delay > 0) Sounds.I.Play(isAnyGuestGone ? "guestGone" : "leafLoose");
    }
}
