namespace Trillium.Levels;

/// <summary>Whether a seasonal theme is active, and its tiles for the first lesson. The default value means that there is no theme.</summary>
/// <param name="LowTile">Name of the tile that the first lesson shows in its lower row.</param>
/// <param name="HighTile">Name of the tile that the first lesson shows in its upper row.</param>
public readonly record struct SeasonalTiles(bool IsRunning, string? LowTile, string? HighTile);
