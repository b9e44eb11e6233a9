namespace Trillium.Board;

/// <summary>Which tiles would complete a triple.</summary>
public sealed partial class LevelController
{
    /// <summary>Three tiles of one kind, those in the dock first: of the kind of which most are there already. None when no tile outside
    /// the dock could be fetched, or no kind has three.</summary>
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
