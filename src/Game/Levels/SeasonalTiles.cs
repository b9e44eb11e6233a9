namespace Trillium.Levels;

/// <summary>What a seasonal theme asks of the tiles; the default is no theme.</summary>
/// <param name="LowTile">Name of the picture the first lesson shows in its lower row.</param>
/// <param name="HighTile">Name of the picture in its upper row.</param>
public readonly record struct SeasonalTiles(bool IsRunning, string? LowTile, string? HighTile);
