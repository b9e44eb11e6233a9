using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Simulated results of a level for players with unusual strategies.</summary>
sealed class JudgedLevel(int number, BoardLayout layout)
{
    public int Number => number;

    public PlayedLevel Hasty { get; } = Play(number, layout, 0, Player.Hasty, SimulatedCurve.Games);

    /// <summary>The same after some losses, when the game deals fewer kinds.</summary>
    public PlayedLevel HastyAfterLosses { get; } = Play(number, layout, StreakTable.GetChangeAfterLosses(number), Player.Hasty, SimulatedCurve.Games);

    public PlayedLevel Sensible { get; } = Play(number, layout, 0, Player.Sensible, SimulatedCurve.Games);

    /// <summary>Results of a player who plans ahead: those games are only lost by bad luck.</summary>
    public PlayedLevel Clever { get; } = Play(number, layout, 0, Player.Clever, SimulatedCurve.CleverGames);

    static PlayedLevel Play(int number, BoardLayout layout, int change, Func<SimulatedGame, Random, Player> player, int games) =>
        new SimulatedLevel(number, layout, player, games).GetResults(layout.Level.ElementsPerLevel + change);
}
