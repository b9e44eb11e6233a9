using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Simulated results of one player for a level, depending on the number of tile kinds.</summary>
sealed class SimulatedLevel(int level, BoardLayout layout, Func<SimulatedGame, Random, Player> createPlayer, int gameCount)
{
    readonly Dictionary<int, PlayedLevel> results = [];

    public int PlannedKinds => layout.Level.ElementsPerLevel;

    /// <summary>Maximum number of kinds that the game would deal.</summary>
    public int MaxKinds { get; } = Math.Min(layout.Tiles.Length / 3, LevelValidator.GetMaxKinds(level));

    public PlayedLevel GetResults(int kinds)
    {
        kinds = Math.Clamp(kinds, 1, MaxKinds);
        return results.TryGetValue(kinds, out var played)
            ? played
            : results[kinds] = PlayedLevel.Simulate(level, layout, kinds, createPlayer, gameCount);
    }

    /// <summary>Predicts the number of games that a player with these streaks needs to win the level, and the streaks with which the player begins
    /// the next one.</summary>
    public (double Games, StreakProbabilities Next) Predict(StreakProbabilities streaks, int kinds) =>
        streaks.Predict(level, kindCountChange => GetResults(kinds + kindCountChange).WinRate);
}
