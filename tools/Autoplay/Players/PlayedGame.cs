namespace Trillium.Tools;

/// <summary>Result of a simulated game.</summary>
/// <param name="MaxInDock">The most tiles that lay in the dock at a time.</param>
/// <param name="Progress">Share of the tiles that were removed from the board.</param>
readonly record struct PlayedGame(bool Won, int Taps, int MaxInDock, double Progress);
