using Trillium.Board;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>What every level must meet to be playable and to look right.</summary>
static class LevelRules
{
    /// <summary>The smallest tile, in canvas units, whose picture can still be told.</summary>
    const float SmallestTile = 106;

    /// <summary>Levels that teach a booster or the combo bar need plain boards with something to choose.</summary>
    static readonly int[] lessonLevels = [2, 3, 5, 7, 9];

    /// <summary>What is wrong with the level of this number; nothing when all is well.</summary>
    public static IEnumerable<string> Violations(LevelData level, int number)
    {
        var board = new BoardLayout(level);
        var tiles = board.Tiles.Length;
        if (level.AmountOfLayers < 2) yield return "has a single layer";
        if (!Enumerable.Range(1, level.AmountOfLayers).All(height => level.IsEvenLayer(level.AmountOfLayers - height) == (height % 2 == 1)))
            yield return "does not alternate between whole and half layers";
        if (tiles == 0 || tiles % 3 != 0) yield return $"{tiles} tiles are not whole triples";
        if (level.ElementsPerLevel < 1 || level.ElementsPerLevel > Math.Min(tiles / 3, OwnedKinds(number)))
            yield return $"{level.ElementsPerLevel} kinds are more than its triples or than the player owns";
        if (TileSize(board) is < SmallestTile and var size) yield return $"tiles of {size:0} units are too small";
        if (lessonLevels.Contains(number) && !SuitsALesson(board)) yield return "is no board for a lesson";
        foreach (var tile in board.Tiles)
            if (Misplaced(tile, board) is { } obstacle) yield return $"{obstacle} at {tile.Position}";
    }

    /// <summary>Kinds that a player of this level owns at the least: a pack of four comes every five levels or earlier.</summary>
    public static int OwnedKinds(int number) => 12 + (number - 1) / 5 * 4;

    static string? Misplaced(BoardLayout.Tile tile, BoardLayout board) => tile.Effect switch
    {
        TileEffectType.Link when tile.Partner is not { } partner || board.Tiles[partner].Effect != TileEffectType.None => "chain without a partner",
        TileEffectType.Crate when tile.Beside.All(beside => board.Tiles[beside].Effect == TileEffectType.Crate) => "crate that nothing opens",
        TileEffectType.Stack when board.Tiles.Any(each => each.Position.LayerId < tile.Position.LayerId && each.Overlaps(tile)) => "covered pile",
        _ => null,
    };

    static bool SuitsALesson(BoardLayout board) =>
        board.Tiles.All(tile => tile.Effect == TileEffectType.None) && board.Tiles.Count(tile => tile.CoveredBy.Count == 0) >= 3;

    /// <summary>Width of a tile in canvas units when the board fills its field.</summary>
    static float TileSize(BoardLayout board) => new LevelScaler(board.Level, board.Tiles.Select(tile => tile.Position), new()).TileSize;
}
