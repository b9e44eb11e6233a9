using System.Numerics;

namespace Trillium.Levels;

/// <summary>One cell of a layer. Filled, it gets a tile when the level is dealt.</summary>
public readonly record struct CellData(
    bool IsFilled,
    TileEffectType Effect = TileEffectType.None,
    Direction EffectDirection = Direction.Up,
    int StackCount = 0,
    Vector2 Offset = default)
{
    /// <summary>Tiles dealt here: a pile holds <see cref="StackCount"/> tiles besides the cell's own.</summary>
    public int AmountOfTiles => !IsFilled ? 0 : Effect == TileEffectType.Stack ? 1 + StackCount : 1;
}
