using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Results of hasty, sensible and clever players, which show whether a level is too hard or depends on luck.</summary>
sealed class JudgedLevel(int level, BoardLayout layout)
{
    public int Number => level;

    public PlayedLevel Hasty { get; } = Play(level, layout, 0, Player.Hasty, SimulatedCurve.Games);

    /// <summary>Results of the hasty player after several losses in a row, which can reduce the number of tile kinds.</summary>
    public PlayedLevel HastyAfterLosses { get; } = Play(level, layout, StreakTable.GetChangeAfterLosses(level), Player.Hasty, SimulatedCurve.Games);

    public PlayedLevel Sensible { get; } = Play(level, layout, 0, Player.Sensible, SimulatedCurve.Games);

    /// <summary>Results of a player who plans ahead, and so loses mostly because of bad luck.</summary>
    public PlayedLevel Clever { get; } = Play(level, layout, 0, Player.Clever, SimulatedCurve.CleverGames);

    static PlayedLevel Play(int level, BoardLayout layout, int kindCountChange, Func<SimulatedGame, Random, Player> createPlayer, int gameCount) =>
        new SimulatedLevel(level, layout, createPlayer, gameCount).GetResults(layout.Level.ElementsPerLevel + kindCountChange);
}
