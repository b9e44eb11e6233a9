using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>A level as those find it who play otherwise than most people.</summary>
sealed class JudgedLevel(int number, BoardLayout layout)
{
    public int Number => number;

    public PlayedLevel Hasty { get; } = Play(number, layout, 0, Player.Hasty, PlayedCurve.Games);

    /// <summary>The same after some losses, which take kinds away.</summary>
    public PlayedLevel HastyHelped { get; } = Play(number, layout, StreakTable.AfterLosses(number), Player.Hasty, PlayedCurve.Games);

    public PlayedLevel Sensible { get; } = Play(number, layout, 0, Player.Sensible, PlayedCurve.Games);

    /// <summary>Tells what is luck.</summary>
    public PlayedLevel Clever { get; } = Play(number, layout, 0, Player.Clever, PlayedCurve.CleverGames);

    static PlayedLevel Play(int number, BoardLayout layout, int change, Func<SimulatedGame, Random, Player> player, int games) =>
        new TriedLevel(number, layout, player, games).With(layout.Level.ElementsPerLevel + change);
}
