namespace Trillium.Board;

/// <summary>Which tiles would complete a triple.</summary>
public sealed partial class LevelController
{
    /// <summary>Three tiles of one kind, those in the dock first: of the kind of which most are there already. None when no tile outside
    /// the dock could be fetched, or no kind has three.</summary>
    public List<Tile>? GetTilesHint()
    {
        List<Tile> candidates = [.. Board.Tiles.Where(static tile => tile.IsHintAllowed), .. Dock.GetOutBoxTiles()];
        if (candidates.Count == 0) return null;
        var group = candidates.Concat(Dock.GetLooseTiles())
            .GroupBy(static tile => (tile.TileData.Index, tile.HidesGuest))
            .Where(static kind => kind.Count() >= 3)
            .MaxBy(static kind => kind.Count(static tile => tile.IsSubmitted));
        return group is null ? null : [.. group.OrderByDescending(static tile => tile.IsSubmitted).Take(3)];
    }
}
