using System.Numerics;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Hides guests in one kind of a level's tiles. Every tile taken blows a leaf off the others; players who take a tile in time find its
/// guest.</summary>
public sealed class TileCovers
{
    /// <summary>This many tiles of one kind are fit to hide guests; a larger kind only serves where there is none of these.</summary>
    const int Most = 9;

    /// <summary>Between two leaves that one tile blows away.</summary>
    const float Gust = 0.06f;

    readonly ITileGuests guests;
    readonly List<TileBehavior> hidden;

    /// <param name="kept">How things stood if the level was begun before.</param>
    public TileCovers(LevelController level, ITileGuests guests, KeptLevel? kept = null)
    {
        this.guests = guests;
        hidden = kept is null
            ? [.. PickTilesByPriorityIconGroup(level.Board.Tiles, level.Game.Random).Take(guests.Most)]
            : [.. level.Board.Tiles.Zip(kept.Board).Where(tile => tile.Second.Leaves > 0).Select(tile => tile.First)];
        Count = kept?.Guests ?? hidden.Count;
        foreach (var tile in hidden) tile.InitWCState(guests.Guest);
        foreach (var (tile, was) in level.Board.Tiles.Zip(kept?.Board ?? [])) tile.Leaves?.Thin(was.Leaves);
        level.TileTaken += OnTileTaken;
        guests.OnEnterGame(Count);
        for (var found = 0; found < kept?.GuestsFound; found++) guests.OnMatch();
    }

    /// <summary>A guest was found, at this point of the canvas.</summary>
    public event Action<Vector2>? Found;

    public TileGuest Guest => guests.Guest;

    /// <summary>How many guests the level has.</summary>
    public int Count { get; }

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
            cover.Open();
            Sounds.I.Play("guestFound");
            guests.OnMatch();
            Found?.Invoke(taken.CanvasPosition);
        }
        var (delay, isOneGone) = (0f, false);
        foreach (var tile in hidden)
        {
            if (tile is not { IsUncovered: true, Leaves: { Count: > 0 } left }) continue;
            left.Break(delay);
            isOneGone |= left.Count == 0;
            delay += Gust;
        }
        if (delay > 0) Sounds.I.Play(isOneGone ? "guestGone" : "leafLoose");
    }
}
