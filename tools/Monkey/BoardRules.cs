using System.Numerics;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>What must always be true for the tiles of a level.</summary>
sealed class BoardRules
{
    readonly LevelController level;
    readonly int tileCount;
    int removedCount;

    public BoardRules(LevelController level)
    {
        this.level = level;
        tileCount = FindTiles().Count;
        level.Dock.MatchRemoved += () => removedCount += 3;
    }

    /// <summary>Returns a description of the first error; null for none.</summary>
    public string? FindError()
    {
        if (!level.IsAlive) return null;
        var dock = level.Dock;
        var tiles = FindTiles();
        if (tiles.Count + removedCount != tileCount) return $"{tileCount} tiles became {tiles.Count + removedCount}";
        if (tiles.Distinct().Count() != tiles.Count) return "a tile is in two places";
        if (!level.Taps.IsEnabled) return null;
        if (tiles.Any(tile => tile.Face.Icon != Picture.Find(tile.TileData.Icon))) return "a tile shows another kind";
        if (level.Board.Tiles.Any(tile => !tile.IsBlocked && tile.IsUncovered != LevelRepresentation.IsTileUnconcealed(tile)))
            return "a covered tile is free";
        if (dock.Tiles.Any(docked => docked.State != DockedState.Resting)) return null;
        for (var i = 0; i < dock.Tiles.Count; i++)
        {
            var tile = dock.Tiles[i].Tile;
            if (i >= 2 && tile.IsSameType(dock.Tiles[i - 2].Tile)) return "a triple stays in the dock";
            if (!Game.Current.Tweens.IsActive(tile) && Vector2.Distance(tile.Position, dock.GetSlotPosition(i)) > 1)
                return $"the tile of slot {i} is in a wrong position";
        }
        return null;
    }

    List<TileBehavior> FindTiles() => [.. level.Board.Tiles, .. level.Dock.GetOutBoxTiles(), .. level.Dock.Tiles.Select(docked => docked.Tile)];
}
