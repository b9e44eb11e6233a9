using System.Numerics;

namespace Trillium.Levels;

/// <summary>Position in a stack. Index 0 is the bottom tile; each further one is shifted by a step.</summary>
public readonly record struct StackTileData(int StackIndex, Vector2 StackPositionOffset);
