namespace Trillium.Tools;

/// <summary>How a player comes to a level: how likely it is that he has won this or that many before it in a row. What the game then adds to the
/// level, or takes from it, decides how many games it costs him.</summary>
sealed class StreakOdds
{
    /// <summary>Longer streaks change no more.</summary>
    const int Longest = 5;

    /// <summary>By then everybody has had enough of a level.</summary>
    const int MostGames = 30;

    /// <summary>The chance of each streak: wins in a row, below 0 losses.</summary>
    readonly Dictionary<int, double> chances;

    StreakOdds(Dictionary<int, double> chances) => this.chances = chances;

    public static StreakOdds Newcomer { get; } = new(new() { [0] = 1 });

    /// <summary>Of somebody who has played for a while and wins as often as most people.</summary>
    public static StreakOdds Usual { get; } = Enumerable.Range(1, 20).Aggregate(Newcomer, (odds, level) => odds.Play(level, _ => 0.85).Next);

    /// <summary>The games that it takes to win a level, and how the player then comes to the next one.</summary>
    /// <param name="winShare">The share of games won of it when its number of kinds is changed by so many.</param>
    public (double Games, StreakOdds Next) Play(int level, Func<int, double> winShare)
    {
        var (games, won, trying) = (0.0, new Dictionary<int, double>(), chances);
        for (var game = 0; game < MostGames; game++)
        {
            var lost = new Dictionary<int, double>();
            foreach (var (inARow, chance) in trying)
            {
                games += chance;
                var share = game == MostGames - 1 ? 1 : winShare(StreakTable.ChangeFor(level, inARow));
                Add(won, Math.Min(Longest, Math.Max(0, inARow) + 1), chance * share);
                Add(lost, Math.Max(-Longest, Math.Min(0, inARow) - 1), chance * (1 - share));
            }
            trying = lost;
        }
        return (games, new(won));
    }

    static void Add(Dictionary<int, double> chances, int inARow, double chance)
    {
        if (chance > 0) chances[inARow] = chances.GetValueOrDefault(inARow) + chance;
    }
}
