namespace Trillium.Tools;

/// <summary>How a game went.</summary>
/// <param name="Fullest">The most tiles that lay in the dock at a time.</param>
/// <param name="Progress">The share of the tiles that had left the board at the end.</param>
readonly record struct PlayedGame(bool Won, int Taps, int Fullest, double Progress);
