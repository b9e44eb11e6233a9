namespace Trillium.Board;

/// <summary>This part of a level finds tiles that complete a triple, for the magnet booster.</summary>
public sealed partial class LevelController
{
    /// <summary>Returns three tiles of one kind, as many as possible from the dock; null if no triple can be completed.</summary>
    public List<TileBehavior>? GetTilesHint()
    {
        List<TileBehavior> candidates = [.. Board.Tiles.Where(tile => tile.IsHintAllowed), .. Dock.GetOutBoxTiles()];
        if (candidates.Count == 0) return null;
        var group = candidates.Concat(Dock.GetInBoxTiles())
            .GroupBy(tile => tile.TileData.Index)
            .Where(kind => kind.Count() >= 3)
            .MaxBy(kind => kind.Count(tile => tile.IsSubmitted));
        return group is null ? null : [.. group.OrderByDescending(tile => tile.IsSubmitted).Take(3)];
    }
}
