using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Simulated results of one player for a level, with any number of kinds. Each number is simulated once, when it is first needed.</summary>
sealed class SimulatedLevel(int number, BoardLayout layout, Func<SimulatedGame, Random, Player> player, int games)
{
    readonly Dictionary<int, PlayedLevel> results = [];

    public int PlannedKinds => layout.Level.ElementsPerLevel;

    /// <summary>Maximum number of kinds that the game would deal.</summary>
    public int MaxKinds { get; } = Math.Min(layout.Tiles.Length / 3, LevelValidator.GetMinUnlockedKinds(number));

    public PlayedLevel GetResults(int kinds)
    {
        kinds = Math.Clamp(kinds, 1, MaxKinds);
        return results.TryGetValue(kinds, out var played) ? played : results[kinds] = PlayedLevel.Simulate(number, layout, kinds, player, games);
    }

    /// <summary>Returns the expected number of games to win the level for a player with these streaks, and the probabilities for the next
    /// level.</summary>
    public (double Games, StreakProbabilities Next) Play(StreakProbabilities streaks, int kinds) =>
        streaks.Predict(number, change => GetResults(kinds + change).WinRate);
}
