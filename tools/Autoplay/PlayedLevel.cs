using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Results of one simulated player who has played a level several times.</summary>
sealed record PlayedLevel(int Number, IReadOnlyList<PlayedGame> Games)
{
    /// <summary>A lost game counts as a close loss if at least this share of the tiles was removed.</summary>
    const double MinCloseProgress = 0.8;

    public double WinRate => (double)Games.Count(game => game.IsWon) / Games.Count;

    public int LossCount => Games.Count(game => !game.IsWon);

    public int CloseLossCount => Games.Count(game => !game.IsWon && game.Progress >= MinCloseProgress);

    /// <summary>Highest number of tiles in the dock after a tap, in all won games; 0 if no game was won.</summary>
    public int MaxInDockWhenWon => Games.Where(game => game.IsWon).Select(game => game.MaxInDock).DefaultIfEmpty().Max();

    /// <summary>Simulates games with different deals. The results are the same in each run.</summary>
    public static PlayedLevel Simulate(
        int levelNumber, BoardLayout layout, int kindCount, Func<SimulatedGame, Random, Player> createPlayer, int gameCount) =>
        new(levelNumber, [.. Enumerable.Range(1, gameCount).Select(seed =>
        {
            var random = new Random(seed);
            return createPlayer(SimulatedGame.Deal(layout, kindCount, random), random).Play();
        })]);

    public override string ToString() =>
        $"{Number,4}  won {WinRate,4:0%}  taps {Games.Average(game => game.TapCount),3:0}  closest call {MaxInDockWhenWon} in the dock";
}
