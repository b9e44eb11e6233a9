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

    public static PlayedCurve Play(IReadOnlyList<LevelData> levels)
    {
        var layouts = levels.AsParallel().AsOrdered().Select(level => new BoardLayout(level)).ToList();
        return new(
            layouts.ConvertAll(layout => layout.Tiles.Length),
            PlayAll(Player.Hasty, Games),
            PlayAll(Player.Hasty, Games, StreakTable.AfterLosses),
            PlayAll(Player.Sensible, Games),
            PlayAll(Player.Clever, CleverGames));

        List<PlayedLevel> PlayAll(Func<SimulatedGame, Random, Player> player, int games, Func<int, int>? change = null) =>
        [
            .. layouts.Index().AsParallel().AsOrdered().Select(level =>
                PlayedLevel.Simulate(level.Index + 1, level.Item, level.Item.Level.ElementsPerLevel + (change?.Invoke(level.Index + 1) ?? 0), player, games)),
        ];
    }

    public void Draw(string file) => WinChart.Draw(
        file,
        firstLevel: 1,
        ("hasty", Shares(Hasty)),
        ("hasty after losses", Shares(HastyHelped)),
        ("sensible", Shares(Sensible)),
        ("clever", Shares(Clever)),
        ("tiles / 120", [.. Tiles.Select(tiles => tiles / 120.0)]));

    static double[] Shares(List<PlayedLevel> levels) => [.. levels.Select(level => level.WinShare)];
}
