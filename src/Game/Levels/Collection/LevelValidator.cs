using System.Numerics;

namespace Trillium.Levels;

/// <summary>What every level must meet to be playable, whoever made it.</summary>
static class LevelRules
{
    /// <summary>More tiles make a level slow and no better.</summary>
    const int MostTiles = 200;

    /// <summary>This many tiles beside or above each other can still be told apart.</summary>
    const float MostAbreast = 10;

    /// <summary>Levels that teach a booster or the combo bar need plain boards with something to choose.</summary>
    static readonly int[] lessonLevels = [2, 3, 5, 7, 9];

    /// <summary>What is wrong with the level of this number; nothing when all is well.</summary>
    public static IEnumerable<string> Violations(LevelData level, int number)
    {
        if (level.GetAmountOfFilledCells() is var amount && amount is 0 or > MostTiles)
        {
            yield return $"{amount} tiles are none or too many";
            yield break;
        }
        var board = new BoardLayout(level);
        var tiles = board.Tiles.Length;
        if (level.AmountOfLayers < 2) yield return "has a single layer";
        if (!Enumerable.Range(1, level.AmountOfLayers).All(height => level.IsEvenLayer(level.AmountOfLayers - height) == (height % 2 == 1)))
            yield return "does not alternate between whole and half layers";
        if (tiles % 3 != 0) yield return $"{tiles} tiles are not whole triples";
        if (level.ElementsPerLevel < 1 || level.ElementsPerLevel > Math.Min(tiles / 3, OwnedKinds(number)))
            yield return $"{level.ElementsPerLevel} kinds are more than its triples or than the player owns";
        if (Span(board) is { X: > MostAbreast } or { Y: > MostAbreast }) yield return "is too wide or too high";
        if (lessonLevels.Contains(number) && !SuitsALesson(board)) yield return "is no board for a lesson";
        foreach (var tile in board.Tiles)
            if (Misplaced(tile, board) is { } obstacle) yield return $"{obstacle} at {tile.Position}";
    }

    /// <summary>Kinds that a player of this level owns at the least: a pack of four comes every five levels or sooner.</summary>
    public static int OwnedKinds(int number) => 12 + (number - 1) / 5 * 4;

    static string? Misplaced(BoardLayout.Tile tile, BoardLayout board) => tile.Effect switch
    {
        TileEffectType.Link when tile.Partner is not { } partner || board.Tiles[partner].Effect != TileEffectType.None => "chain without a partner",
        TileEffectType.Crate when tile.Beside.All(beside => board.Tiles[beside].Effect == TileEffectType.Crate) => "crate that nothing opens",
        TileEffectType.Stack when board.Tiles.Any(each => each.Position.LayerId < tile.Position.LayerId && each.Overlaps(tile)) => "covered pile",
        > TileEffectType.Stack => "obstacle that nobody knows",
        _ => null,
    };

    static bool SuitsALesson(BoardLayout board) =>
        board.Tiles.All(tile => tile.Effect == TileEffectType.None) && board.Tiles.Count(tile => tile.CoveredBy.Count == 0) >= 3;

    /// <summary>The board's width and height in tiles.</summary>
    static Vector2 Span(BoardLayout board)
    {
        var places = board.Tiles.Select(tile => tile.Place).ToList();
        return places.Aggregate(Vector2.Max) - places.Aggregate(Vector2.Min) + Vector2.One;
    }
}
