namespace Trillium.Tools;

/// <summary>A level as hard as it should be.</summary>
/// <param name="WinShare">The share of games that a casual player wins of it.</param>
/// <param name="Next">How he comes to the next one.</param>
sealed record TunedLevel(PlannedLevel Level, double WinShare, StreakOdds Next);
