using System.Numerics;

namespace Trillium.Levels;

/// <summary>Checks whether levels are playable, including downloaded ones.</summary>
static class LevelValidator
{
    /// <summary>Levels with more tiles take too long to play.</summary>
    const int MaxTiles = 200;

    /// <summary>Maximum width and height of a board in tiles, so that each tile is large enough to be recognized.</summary>
    const float MaxSpan = 10;

    /// <summary>Levels with a lesson on a booster or the combo bar, counted from 1.</summary>
    static readonly int[] lessonLevels = [2, 3, 5, 7, 9];

    /// <summary>Returns descriptions of the rules that a level violates. Levels are counted from 1.</summary>
    public static IEnumerable<string> FindViolations(LevelData level, int levelNumber)
    {
        if (level.GetAmountOfFilledCells() is var amount && amount is 0 or > MaxTiles)
        {
            yield return $"has {amount} tiles instead of 1 to {MaxTiles}";
            yield break;
        }
        var board = new BoardLayout(level);
        var tileCount = board.Tiles.Length;
        if (level.AmountOfLayers < 2) yield return "has a single layer";
        if (!Enumerable.Range(1, level.AmountOfLayers).All(height => level.IsEvenLayer(level.AmountOfLayers - height) == (height % 2 == 1)))
            yield return "does not alternate between whole and half layers";
        if (tileCount % 3 != 0) yield return $"has {tileCount} tiles, which is no multiple of three";
        var maxKinds = Math.Min(tileCount / 3, GetMaxKinds(levelNumber));
        if (level.ElementsPerLevel < 1 || level.ElementsPerLevel > maxKinds)
            yield return $"has {level.ElementsPerLevel} kinds of tiles instead of 1 to {maxKinds}";
        if (GetSpan(board) is { X: > MaxSpan } or { Y: > MaxSpan }) yield return "is too wide or too high";
        if (lessonLevels.Contains(levelNumber) && !IsSuitableForLesson(board)) yield return "is not suitable for a lesson";
        foreach (var tile in board.Tiles)
            if (FindMisplacedObstacle(tile, board) is { } obstacle) yield return $"{obstacle} at {tile.Position}";
    }

    /// <summary>Returns how many tile kinds a level may use. Levels are counted from 1.</summary>
    public static int GetMaxKinds(int levelNumber) => 12 + (levelNumber - 1) / 5 * 4;

    static string? FindMisplacedObstacle(BoardLayout.Tile tile, BoardLayout board) => tile.Effect switch
    {
        TileEffectType.Link when tile.Partner is not { } partner || board.Tiles[partner].Effect != TileEffectType.None => "chain without a partner",
        TileEffectType.Crate when tile.Neighbours.All(other => board.Tiles[other].Effect == TileEffectType.Crate) => "crate that nothing opens",
        TileEffectType.Stack when board.Tiles.Any(each => each.Position.LayerId < tile.Position.LayerId && each.Overlaps(tile)) => "covered stack",
        > TileEffectType.Stack => "unknown obstacle",
        _ => null,
    };

    static bool IsSuitableForLesson(BoardLayout board) =>
        board.Tiles.All(tile => tile.Effect == TileEffectType.None) && board.Tiles.Count(tile => tile.CoveredBy.Count == 0) >= 3;

    /// <summary>Returns the width and height of the board in tiles.</summary>
    static Vector2 GetSpan(BoardLayout board)
    {
        var positions = board.Tiles.Select(tile => tile.GridPosition).ToList();
        return positions.Aggregate(Vector2.Max) - positions.Aggregate(Vector2.Min) + Vector2.One;
    }
}
