using Trillium.Levels;

namespace Trillium.Board;

/// <summary>A tile of a kept level: its cell, its kind, and what lies on it.</summary>
/// <param name="Pile">Its height in the pile on its cell.</param>
/// <param name="Kind">Its place among the level's kinds.</param>
/// <param name="Cracks">How far the ice on it has broken.</param>
/// <param name="Leaves">How many still hide a guest.</param>
public readonly record struct KeptTile(
    int X, int Y, int Layer, int Pile, int Kind, TileEffectType Effect = TileEffectType.None, int Cracks = 0, int Leaves = 0);
