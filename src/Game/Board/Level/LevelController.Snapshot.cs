using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>How a level is written down as it lies, and laid again.</summary>
public sealed partial class LevelController
{
    readonly KeptLevel? kept;
    byte[]? layout;

    /// <summary>It was begun before this run of the game, and lies as it did then.</summary>
    public bool IsKept => kept is not null;

    /// <summary>A tile was taken or came back, or a booster has changed something.</summary>
    public event Action? Changed;

    public void OnChanged() => Changed?.Invoke();

    /// <summary>The tiles, and what lies on them; the rest is known to others.</summary>
    internal KeptLevel Keep()
    {
        Dictionary<TileData, int> kinds = [];
        return new()
        {
            Layout = layout ??= kept?.Layout ?? LevelWriter.Pack([level]),
            Board = Write(Board.Tiles.Where(tile => !tile.IsSubmitted)),
            // Triples on their way out have counted already, and what a magnet pulls is as good as there.
            Dock = Write(Dock.Tiles.Where(docked => docked.State != DockedState.Leaving).Select(docked => docked.Tile)
                .Concat(Board.Tiles.Where(tile => tile.IsSubmitted))),
            Beside = Write(Dock.GetOutBoxTiles()),
            Kinds = [.. kinds.Keys.Select(kind => kind.Icon)],
            HasExtraSlot = Dock.HasExtraSlot,
        };

        KeptTile[] Write(IEnumerable<TileBehavior> tiles) => [.. tiles.Select(tile =>
        {
            var place = tile.ElementPosition;
            if (!kinds.TryGetValue(tile.TileData, out var kind)) kinds[tile.TileData] = kind = kinds.Count;
            return new KeptTile(place.X, place.Y, place.LayerId, place.StackTileData.StackIndex, kind, KeptEffect(tile),
                (tile.Effect as IceTileEffect)?.Cracks ?? 0, tile.Leaves?.Count ?? 0);
        })];
    }

    /// <summary>What was taken has only its pile left; of two chained tiles one brings the chain.</summary>
    static TileEffectType KeptEffect(TileBehavior tile) => tile.Effect switch
    {
        null or LinkedTileEffect { HoldsChain: false } => TileEffectType.None,
        { EffectType: var type } when (tile.IsSubmitted || tile.IsBesideDock) && type != TileEffectType.Stack => TileEffectType.None,
        var effect => effect.EffectType,
    };

    /// <summary>Those that were taken go back to where they lay then.</summary>
    void PutAside(KeptLevel kept)
    {
        IsPlaying = !kept.IsLost;
        TileBehavior[] taken = [.. Board.Tiles.Skip(kept.Board.Length)];
        foreach (var (tile, was) in Board.Tiles.Zip(kept.Board)) (tile.Effect as IceTileEffect)?.Crack(was.Cracks);
        foreach (var tile in taken)
        {
            Board.RemoveObject(tile);
            tile.Face.ShowsIcon = true;
        }
        Dock.Lay(taken[..kept.Dock.Length], taken[kept.Dock.Length..], kept.HasExtraSlot);
    }

    /// <summary>All tiles are there at once.</summary>
    IEnumerator<Wait> Stand()
    {
        yield return Wait.Frame;
        Begin();
        if (IsDecided) Decided?.Invoke();
        Dock.LetGo();
        if (IsPlaying && Dock.IsFilled) OnSlotsFilled();
    }
}
