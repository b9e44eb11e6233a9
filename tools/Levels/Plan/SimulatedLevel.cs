using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>A level as one player finds it with any number of kinds. Each number is tried once, when somebody asks for it.</summary>
sealed class TriedLevel(int number, BoardLayout layout, Func<SimulatedGame, Random, Player> player, int games)
{
    readonly Dictionary<int, PlayedLevel> tried = [];

    public int PlannedKinds => layout.Level.ElementsPerLevel;

    /// <summary>As many as the game would deal.</summary>
    public int MostKinds { get; } = Math.Min(layout.Tiles.Length / 3, LevelRules.OwnedKinds(number));

    public PlayedLevel With(int kinds)
    {
        kinds = Math.Clamp(kinds, 1, MostKinds);
        return tried.TryGetValue(kinds, out var played) ? played : tried[kinds] = PlayedLevel.Simulate(number, layout, kinds, player, games);
    }

    /// <summary>The games that it takes to win it, for a player with such streaks.</summary>
    public (double Games, StreakOdds Next) Play(StreakOdds odds, int kinds) => odds.Play(number, change => With(kinds + change).WinShare);
}
