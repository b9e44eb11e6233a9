using System.Numerics;

namespace Trillium.Levels;

/// <summary>A cell of a layer. <paramref name="EffectDirection"/> is the side to which a chain or a stack extends; <paramref name="Offset"/> shifts
/// the tile, in cells.</summary>
public readonly record struct CellData(
    bool IsFilled,
    TileEffectType Effect = TileEffectType.None,
    Direction EffectDirection = Direction.Up,
    int StackCount = 0,
    Vector2 Offset = default)
{
    /// <summary>Number of tiles in the cell. A stack has <see cref="StackCount"/> tiles in addition to the first one.</summary>
    public int AmountOfTiles => !IsFilled ? 0 : Effect == TileEffectType.Stack ? 1 + StackCount : 1;
}
