using System.Numerics;
using Trillium.Levels;

namespace Trillium.Tests;

/// <summary>Creates small levels.</summary>
static class SmallLevels
{
    /// <summary>A level of one row of plain tiles on the ground and an empty layer above.</summary>
    public static LevelData Row(int tiles, int kinds = 8, string[]? objectID = null, string[]? packID = null) => new()
    {
        BottomLayerWidth = tiles,
        BottomLayerHeight = 1,
        ElementsPerLevel = kinds,
        ObjectID = objectID ?? [],
        PackID = packID ?? [],
        Layers = [new([]), new([new([.. Enumerable.Repeat(new CellData(true), tiles)])])],
    };

    /// <summary>A row of stacks with the maximum height.</summary>
    public static LevelData Stacks(int count) => new()
    {
        BottomLayerWidth = count,
        BottomLayerHeight = 1,
        ElementsPerLevel = 1,
        Layers = [new([]), new([new([.. Enumerable.Repeat(new CellData(true, TileEffectType.Stack, StackCount: 63), count)])])],
    };

    /// <summary>A level that uses every field of the file.</summary>
    public static LevelData WithAllFields() => new()
    {
        AutoMoveUp = true,
        BottomLayerWidth = 3,
        BottomLayerHeight = 2,
        ElementsPerLevel = 5,
        ObjectID = ["acorn", "bee"],
        PackID = ["garden"],
        Layers =
        [
            new([new([new(true, TileEffectType.Link, Direction.Right), new(true, Offset: new Vector2(-1, 0.5f))])]),
            new([new([new(true, TileEffectType.Stack, Direction.Left, 63), default, new(true, TileEffectType.Ice)]), new(new CellData[3])]),
        ],
    };

}
