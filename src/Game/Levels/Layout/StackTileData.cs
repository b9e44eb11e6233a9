using System.Numerics;

namespace Trillium.Levels;

/// <summary>A tile's place in a pile: 0 is the cell's own tile, each further one lies a step aside.</summary>
public readonly record struct StackTileData(int StackIndex, Vector2 StackPositionOffset);
