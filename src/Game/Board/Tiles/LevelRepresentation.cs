using System.Numerics;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>The tiles on the board, and which of them cover or adjoin each other.</summary>
public sealed class LevelRepresentation
{
    /// <summary>Tiles overlap if they are closer than this in both directions. In widths of a cell.</summary>
    const float OverlapDistance = 0.99f;

    /// <summary>Tiles that are closer than this lie exactly above each other. In widths of a cell.</summary>
    const float AlignedDistance = 0.1f;

    readonly List<TileBehavior> tiles;

    public LevelRepresentation(LevelData layout, IEnumerable<TileBehavior> dealtTiles)
    {
        tiles = [.. dealtTiles];
        var positions = tiles.ConvertAll(tile => layout.GetGridPosition(tile.ElementPosition));
        foreach (var tile in tiles) tile.IsOnBoard = true;
        for (var upper = 0; upper < tiles.Count; upper++)
        {
            int? nearestBelow = null;
            for (var lower = 0; lower < tiles.Count; lower++)
            {
                if (GetLayer(upper) >= GetLayer(lower) || !AreWithin(OverlapDistance, positions[upper], positions[lower])) continue;
                tiles[lower].CoveredBy.Add(tiles[upper]);
                if (nearestBelow is not { } previous || GetLayer(lower) < GetLayer(previous)) nearestBelow = lower;
            }
            if (nearestBelow is { } below && AreWithin(AlignedDistance, positions[upper], positions[below])) tiles[upper].TileBelow = tiles[below];
        }

        int GetLayer(int tileIndex) => tiles[tileIndex].ElementPosition.LayerId;
    }

    /// <summary>The tiles on the board in their original order. Those that have returned from the dock are last.</summary>
    public IReadOnlyList<TileBehavior> Tiles => tiles;

    public void AddObject(TileBehavior tile)
    {
        if (tile.IsOnBoard) return;
        tile.IsOnBoard = true;
        tiles.Add(tile);
    }

    public void RemoveObject(TileBehavior tile)
    {
        tile.IsOnBoard = false;
        tiles.Remove(tile);
    }

    /// <summary>Whether no other tile covers the tile. Of a stack, exactly the top tile counts as uncovered.</summary>
    public static bool IsTileUnconcealed(TileBehavior tile) =>
        tile.Effect is StackTileEffect stack ? stack.IsClickAllowed : !tile.CoveredBy.Exists(above => above.IsOnBoard);

    /// <summary>Updates which tiles are uncovered, except for those that a lesson blocks.</summary>
    public void UpdateStates()
    {
        foreach (var tile in tiles)
        {
            tile.UpdateShadow();
            if (tile.IsBlocked) continue;
            tile.SetState(IsTileUnconcealed(tile));
            // Only the top tile of a stack shows its picture.
            if (tile.Effect is StackTileEffect) tile.Face.ShowsIcon = tile.IsUncovered;
        }
    }

    /// <summary>Returns the tile on a cell; if there is a stack, its top tile.</summary>
    public TileBehavior? GetTile(ElementPosition cell) =>
        tiles.Where(tile => tile.ElementPosition == cell && tile.ElementPosition.LayerId == cell.LayerId)
            .MaxBy(tile => tile.ElementPosition.StackTileData.StackIndex);

    public TileBehavior? GetNeighbourTile(ElementPosition cell, Direction side) => GetTile(cell.GetNeighbour(side));

    public List<TileBehavior> GetNeighbourTiles(ElementPosition cell) =>
        [.. Enum.GetValues<Direction>().Select(side => GetNeighbourTile(cell, side)).OfType<TileBehavior>()];

    /// <summary>Returns the tiles of a stack from bottom to top.</summary>
    public List<TileBehavior> GetStackTiles(ElementPosition cell) =>
        [.. tiles.Where(tile => tile.IsStackTile(cell)).OrderBy(tile => tile.ElementPosition.StackTileData.StackIndex)];

    /// <summary>Returns all tiles in the order in which they appear, the lowest layer first.</summary>
    public List<TileBehavior> GetSortedTiles() =>
    [
        .. tiles.OrderByDescending(tile => tile.ElementPosition.LayerId).ThenBy(tile => tile.ElementPosition.Y)
            .ThenBy(tile => tile.ElementPosition.X).ThenBy(tile => tile.ElementPosition.StackTileData.StackIndex),
    ];

    static bool AreWithin(float distance, Vector2 a, Vector2 b) => MathF.Abs(a.X - b.X) < distance && MathF.Abs(a.Y - b.Y) < distance;
}
