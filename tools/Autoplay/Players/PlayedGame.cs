namespace Trillium.Tools;

/// <summary>Result of a simulated game.</summary>
/// <param name="MaxInDock">Highest number of tiles in the dock after a tap.</param>
/// <param name="Progress">Share of the tiles that were removed from the board.</param>
readonly record struct PlayedGame(bool IsWon, int TapCount, int MaxInDock, double Progress);
