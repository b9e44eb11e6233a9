using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>Saves and restores the tiles of a level.</summary>
public sealed partial class LevelController
{
    readonly LevelSnapshot? saved;
    byte[]? layout;

    /// <summary>Whether the level was restored from a saved one.</summary>
    public bool IsRestored => saved is not null;

    /// <summary>Raised when a tile was taken or returned, or a booster has acted.</summary>
    public event Action? Changed;

    public void OnChanged() => Changed?.Invoke();

    /// <summary>Returns the state of the tiles. The caller adds all other values.</summary>
    internal LevelSnapshot CreateSnapshot()
    {
        Dictionary<TileData, int> kinds = [];
        return new()
        {
            Layout = layout ??= saved?.Layout ?? LevelWriter.Pack([level]),
            Board = CreateTiles(Board.Tiles.Where(tile => !tile.IsSubmitted)),
            // Triples that are leaving were already counted, and tiles that a magnet is moving belong to the dock.
            Dock = CreateTiles(Dock.Tiles.Where(docked => docked.State != DockedState.Leaving).Select(docked => docked.Tile)
                .Concat(Board.Tiles.Where(tile => tile.IsSubmitted))),
            Beside = CreateTiles(Dock.GetOutBoxTiles()),
            Kinds = [.. kinds.Keys.Select(kind => kind.Icon)],
            HasExtraSlot = Dock.HasExtraSlot,
        };

        TileSnapshot[] CreateTiles(IEnumerable<TileBehavior> tiles) => [.. tiles.Select(tile =>
        {
            var position = tile.ElementPosition;
            if (!kinds.TryGetValue(tile.TileData, out var kind)) kinds[tile.TileData] = kind = kinds.Count;
            return new TileSnapshot(position.X, position.Y, position.LayerId, position.StackTileData.StackIndex, kind, GetEffectToSave(tile),
                (tile.Effect as IceTileEffect)?.Cracks ?? 0, tile.HiddenGuest?.LeafCount ?? 0);
        })];
    }

    /// <summary>Returns the obstacle to save. Taken tiles have none except for stacks, and of two chained tiles only one saves the chain.</summary>
    static TileEffectType GetEffectToSave(TileBehavior tile) => tile.Effect switch
    {
        null or LinkedTileEffect { HasChain: false } => TileEffectType.None,
        { EffectType: var type } when (tile.IsSubmitted || tile.IsBesideDock) && type != TileEffectType.Stack => TileEffectType.None,
        var effect => effect.EffectType,
    };

    /// <summary>Restores cracks in ice, and moves the tiles that were already taken to the dock or beside it.</summary>
    void RestoreTakenTiles(LevelSnapshot saved)
    {
        IsPlaying = !saved.IsLost;
        TileBehavior[] taken = [.. Board.Tiles.Skip(saved.Board.Length)];
        foreach (var (tile, savedTile) in Board.Tiles.Zip(saved.Board)) (tile.Effect as IceTileEffect)?.SetCracks(savedTile.Cracks);
        foreach (var tile in taken)
        {
            Board.RemoveObject(tile);
            tile.Face.ShowsIcon = true;
        }
        Dock.Restore(taken[..saved.Dock.Length], taken[saved.Dock.Length..], saved.HasExtraSlot);
    }

    /// <summary>Starts a restored level, whose tiles appear without an animation.</summary>
    IEnumerator<Wait> StartRestored()
    {
        yield return Wait.Frame;
        OnTilesShown();
        if (IsWinDecided) WinDecided?.Invoke();
        Dock.RemoveMatches();
        if (IsPlaying && Dock.IsFilled) OnSlotsFilled();
    }
}
