using Trillium.Levels;

namespace Trillium.Tests;

/// <summary>Creates random levels, in which any obstacles may be adjacent.</summary>
static class RandomLevel
{
    const int Side = 6;

    public static LevelData Create(Random random) => new()
    {
        BottomLayerWidth = Side,
        BottomLayerHeight = Side,
        Layers = [.. Enumerable.Range(0, random.Next(1, 5)).Reverse().Select(layersBelow => CreateLayer(Side - layersBelow % 2, random))],
    };

    static Layer CreateLayer(int side, Random random) =>
        new([.. Enumerable.Range(0, side).Select(_ => new LayerRow([.. Enumerable.Range(0, side).Select(_ => CreateCell(random))]))]);

    static CellData CreateCell(Random random) => new(
        IsFilled: random.Next(3) > 0,
        Effect: random.Next(3) > 0 ? TileEffectType.None : (TileEffectType)random.Next(6),
        EffectDirection: (Direction)random.Next(4),
        StackCount: random.Next(1, 4));
}
