using System.Numerics;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>The tiles that still lie on the board, what lies on what, and who is whose neighbour.</summary>
public sealed class LevelRepresentation
{
    /// <summary>Tiles that are this near to each other, in cells across and up, overlap.</summary>
    const float Overlap = 0.99f;

    /// <summary>Tiles that are this near to each other lie straight above each other.</summary>
    const float SamePlace = 0.1f;

    readonly List<TileBehavior> tiles;

    public LevelRepresentation(LevelData level, IEnumerable<TileBehavior> dealt)
    {
        tiles = [.. dealt];
        var places = tiles.ConvertAll(tile => level.PlaceOnGround(tile.ElementPosition));
        foreach (var tile in tiles) tile.IsOnBoard = true;
        for (var upper = 0; upper < tiles.Count; upper++)
        {
            int? nearest = null;
            for (var lower = 0; lower < tiles.Count; lower++)
            {
                if (LayerOf(upper) >= LayerOf(lower) || !AreWithin(Overlap, places[upper], places[lower])) continue;
                tiles[lower].CoveredBy.Add(tiles[upper]);
                if (nearest is not { } former || LayerOf(lower) < LayerOf(former)) nearest = lower;
            }
            if (nearest is { } below && AreWithin(SamePlace, places[upper], places[below])) tiles[upper].StandsOn = tiles[below];
        }

        int LayerOf(int tile) => tiles[tile].ElementPosition.LayerId;
    }

    /// <summary>In the order in which they were dealt; those that came back are last.</summary>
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

    /// <summary>Whether nothing lies on the tile. Of a pile the top one is always free.</summary>
    public static bool IsTileUnconcealed(TileBehavior tile) =>
        tile.Effect is StackTileEffect pile ? pile.IsClickAllowed : !tile.CoveredBy.Exists(above => above.IsOnBoard);

    /// <summary>Finds out anew which tiles are free. Those that a lesson keeps out of play stay as they are.</summary>
    public void UpdateStates()
    {
        foreach (var tile in tiles)
        {
            tile.CastShade();
            if (tile.IsBlocked) continue;
            tile.SetState(IsTileUnconcealed(tile));
            // Of a pile only the top shows its picture.
            if (tile.Effect is StackTileEffect) tile.Face.ShowsIcon = tile.IsUncovered;
        }
    }

    /// <summary>The tile on a cell, of a pile the top one.</summary>
    public TileBehavior? GetTile(ElementPosition cell) =>
        tiles.Where(tile => tile.ElementPosition == cell && tile.ElementPosition.LayerId == cell.LayerId)
            .MaxBy(tile => tile.ElementPosition.StackTileData.StackIndex);

    public TileBehavior? GetNeighbourTile(ElementPosition cell, Direction side) => GetTile(cell.Neighbour(side));

    public List<TileBehavior> GetNeighbourTiles(ElementPosition cell) =>
        [.. Enum.GetValues<Direction>().Select(side => GetNeighbourTile(cell, side)).OfType<TileBehavior>()];

    /// <summary>The tiles of a pile from the lowest to the top.</summary>
    public List<TileBehavior> GetStackTiles(ElementPosition cell) =>
        [.. tiles.Where(tile => tile.IsStackTile(cell)).OrderBy(tile => tile.ElementPosition.StackTileData.StackIndex)];

    /// <summary>The deepest layer first, then row by row from below.</summary>
    public List<TileBehavior> GetSortedTiles() =>
    [
        .. tiles.OrderByDescending(tile => tile.ElementPosition.LayerId).ThenBy(tile => tile.ElementPosition.Y)
            .ThenBy(tile => tile.ElementPosition.X).ThenBy(tile => tile.ElementPosition.StackTileData.StackIndex),
    ];

    static bool AreWithin(float reach, Vector2 a, Vector2 b) => MathF.Abs(a.X - b.X) < reach && MathF.Abs(a.Y - b.Y) < reach;
}
