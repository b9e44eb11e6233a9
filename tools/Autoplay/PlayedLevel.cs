using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Results of one player's games of a level.</summary>
sealed record PlayedLevel(int Number, IReadOnlyList<PlayedGame> Games)
{
    /// <summary>From this progress on, a loss counts as a close one.</summary>
    const double CloseProgress = 0.8;

    public double WinRate => (double)Games.Count(game => game.Won) / Games.Count;

    public int Losses => Games.Count(game => !game.Won);

    public int CloseLosses => Games.Count(game => !game.Won && game.Progress >= CloseProgress);

    /// <summary>Maximum number of tiles in the dock during a game that was still won.</summary>
    public int ClosestCall => Games.Where(game => game.Won).Select(game => game.MaxInDock).DefaultIfEmpty().Max();

    /// <summary>Simulates this number of games with different deals. The results are always the same.</summary>
    public static PlayedLevel Simulate(int number, BoardLayout layout, int kinds, Func<SimulatedGame, Random, Player> player, int games) =>
        new(number, [.. Enumerable.Range(1, games).Select(seed =>
        {
            var random = new Random(seed);
            return player(SimulatedGame.Deal(layout, kinds, random), random).Play();
        })]);

    public override string ToString() =>
        $"{Number,4}  won {WinRate,4:0%}  taps {Games.Average(game => game.Taps),3:0}  closest call {ClosestCall} in the dock";
}
