using System.Numerics;

namespace Trillium.Levels;

/// <summary>The position of a tile in a stack. Index 0 is the bottom tile. The offset is in steps from the bottom tile; Y points up.</summary>
public readonly record struct StackTileData(int StackIndex, Vector2 StackPositionOffset);
