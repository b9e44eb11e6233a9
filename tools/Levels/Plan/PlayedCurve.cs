using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>All levels as the three players find them.</summary>
sealed class PlayedCurve
{
    /// <summary>Games that each player has of a level. The clever one takes his time, and differs less from game to game.</summary>
    public const int Games = 100, CleverGames = 40;

    PlayedCurve(List<int> tiles, List<PlayedLevel> hasty, List<PlayedLevel> helped, List<PlayedLevel> sensible, List<PlayedLevel> clever)
    {
        Tiles = tiles;
        Hasty = hasty;
        HastyHelped = helped;
        Sensible = sensible;
        Clever = clever;
    }

    public List<int> Tiles { get; }
    public List<PlayedLevel> Hasty { get; }

    /// <summary>The hasty player after a few losses, for whom the game deals fewer kinds.</summary>
    public List<PlayedLevel> HastyHelped { get; }

    public List<PlayedLevel> Sensible { get; }
    public List<PlayedLevel> Clever { get; }

    (string Name, List<PlayedLevel> Levels)[] Players =>
        [("hasty", Hasty), ("hasty after losses", HastyHelped), ("sensible", Sensible), ("clever", Clever)];

    /// <summary>What a player wins who is between the hasty and the sensible one, level by level.</summary>
    public IEnumerable<double> AverageShares => Hasty.Zip(Sensible, (hasty, sensible) => (hasty.WinShare + sensible.WinShare) / 2);

    /// <summary>The share of the lost games in which only the last fifth of the tiles was left.</summary>
    public static double LateShare(List<PlayedLevel> levels) => (double)levels.Sum(level => level.LateLosses) / levels.Sum(level => level.Losses);

    public override string ToString() => string.Join('\n', Players.Select(player =>
        $"{player.Name,-18}  wins {player.Levels.Average(level => level.WinShare):0%}, {LateShare(player.Levels):0%} of the losses are close ones"));

    public static PlayedCurve Play(IReadOnlyList<LevelData> levels)
    {
        var layouts = levels.Select(level => new BoardLayout(level)).ToList();
        return new(
            layouts.ConvertAll(layout => layout.Tiles.Length),
            PlayAll(Player.Hasty, Games),
            PlayAll(Player.Hasty, Games, StreakTable.AfterLosses),
            PlayAll(Player.Sensible, Games),
            PlayAll(Player.Clever, CleverGames));

        List<PlayedLevel> PlayAll(Func<SimulatedGame, Random, Player> player, int games, Func<int, int>? change = null) =>
        [
            .. Enumerable.Range(1, layouts.Count).Select(number =>
            {
                var layout = layouts[number - 1];
                return PlayedLevel.Simulate(number, layout, layout.Level.ElementsPerLevel + (change?.Invoke(number) ?? 0), player, games);
            }),
        ];
    }

    public void Draw(string file) => WinChart.Draw(
        file,
        firstLevel: 1,
        [
            .. Players.Select(player => (player.Name, player.Levels.Select(level => level.WinShare).ToArray())),
            ("tiles / 120", [.. Tiles.Select(tiles => tiles / 120.0)]),
        ]);
}
