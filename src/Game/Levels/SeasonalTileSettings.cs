namespace Trillium.Levels;

/// <summary>Whether the current level uses the season's tiles, and which of them the first lesson shows.</summary>
/// <param name="LowTileName">Name of the tile that the first lesson shows in its lower row.</param>
/// <param name="HighTileName">Name of the tile that the first lesson shows in its upper row.</param>
public readonly record struct SeasonalTileSettings(bool IsInUse, string? LowTileName, string? HighTileName);
