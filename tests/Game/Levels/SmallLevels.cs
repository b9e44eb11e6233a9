using System.Numerics;
using Trillium.Levels;

namespace Trillium.Tests;

/// <summary>Creates small levels for tests of level files and of the choice of tiles.</summary>
static class SmallLevels
{
    /// <summary>Creates a level with one row of tiles without obstacles, below an empty layer.</summary>
    public static LevelData CreateRow(int tileCount, int kindCount = 8, string[]? kindNames = null, string[]? packNames = null) => new()
    {
        BottomLayerWidth = tileCount,
        BottomLayerHeight = 1,
        ElementsPerLevel = kindCount,
        ObjectID = kindNames ?? [],
        PackID = packNames ?? [],
        Layers = [new([]), new([new([.. Enumerable.Repeat(new CellData(true), tileCount)])])],
    };

    /// <summary>Creates a level with one row of stacks, which have the maximum height.</summary>
    public static LevelData CreateStacks(int count) => new()
    {
        BottomLayerWidth = count,
        BottomLayerHeight = 1,
        ElementsPerLevel = 1,
        Layers = [new([]), new([new([.. Enumerable.Repeat(new CellData(true, TileEffectType.Stack, StackCount: 63), count)])])],
    };

    /// <summary>Creates a level that uses every field of the file format.</summary>
    public static LevelData CreateWithAllFields() => new()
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
