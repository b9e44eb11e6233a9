using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>How one player's games of a level went.</summary>
sealed record PlayedLevel(int Number, IReadOnlyList<PlayedGame> Games)
{
    /// <summary>A loss in this last part of a level was an "almost".</summary>
    const double LateProgress = 0.8;

    public double WinShare => (double)Games.Count(game => game.Won) / Games.Count;

    public int Losses => Games.Count(game => !game.Won);

    public int LateLosses => Games.Count(game => !game.Won && game.Progress >= LateProgress);

    /// <summary>The fullest dock in a game that was still won.</summary>
    public int ClosestCall => Games.Where(game => game.Won).Select(game => game.Fullest).DefaultIfEmpty().Max();

    /// <summary>Plays so many games, each dealt anew, always the same ones.</summary>
    public static PlayedLevel Simulate(int number, BoardLayout layout, int kinds, Func<SimulatedGame, Random, Player> player, int games) =>
        new(number, [.. Enumerable.Range(1, games).Select(seed =>
        {
            var random = new Random(seed);
            return player(SimulatedGame.Deal(layout, kinds, random), random).Play();
        })]);

    public override string ToString() =>
        $"{Number,4}  won {WinShare,4:0%}  taps {Games.Average(game => game.Taps),3:0}  closest call {ClosestCall} in the dock";
}
