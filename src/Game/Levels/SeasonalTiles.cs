namespace Trillium.Levels;

/// <summary>Tile settings of a seasonal theme. The default value means that there is no theme.</summary>
/// <param name="LowTile">Name of the picture the first lesson shows in its lower row.</param>
/// <param name="HighTile">Name of the picture in its upper row.</param>
public readonly record struct SeasonalTiles(bool IsRunning, string? LowTile, string? HighTile);
