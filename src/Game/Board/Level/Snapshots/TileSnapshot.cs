using Trillium.Levels;

namespace Trillium.Board;

/// <summary>A tile of a <see cref="LevelSnapshot"/>: its cell, kind, obstacle and leaves.</summary>
/// <param name="Pile">Index in the stack on its cell, counted from the bottom.</param>
/// <param name="Kind">Index in <see cref="LevelSnapshot.Kinds"/>.</param>
/// <param name="Cracks">Number of cracks in the ice on the tile.</param>
/// <param name="Leaves">Number of leaves that still hide a guest on the tile; 0 for no guest.</param>
public readonly record struct TileSnapshot(
    int X, int Y, int Layer, int Pile, int Kind, TileEffectType Effect = TileEffectType.None, int Cracks = 0, int Leaves = 0);
