using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Levels that nobody would build: cells at random, with every obstacle beside every other.</summary>
static class Scatter
{
    const int Side = 6;

    public static LevelData Level(Random random) => new()
    {
        BottomLayerWidth = Side,
        BottomLayerHeight = Side,
        Layers = [.. Enumerable.Range(0, random.Next(1, 5)).Reverse().Select(height => Layer(Side - height % 2, random))],
    };

    static Layer Layer(int side, Random random) =>
        new([.. Enumerable.Range(0, side).Select(_ => new LayerRow([.. Enumerable.Range(0, side).Select(_ => Cell(random))]))]);

    static CellData Cell(Random random) => new(
        IsFilled: random.Next(3) > 0,
        Effect: random.Next(3) > 0 ? TileEffectType.None : (TileEffectType)random.Next(6),
        EffectDirection: (Direction)random.Next(4),
        StackCount: random.Next(1, 4));
}
