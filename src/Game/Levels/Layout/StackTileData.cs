using System.Numerics;

namespace Trillium.Levels;

/// <summary>The position of a tile in a stack. Index 0 is the bottom tile; each further tile is drawn one step beside the previous one.</summary>
public readonly record struct StackTileData(int StackIndex, Vector2 StackPositionOffset);
