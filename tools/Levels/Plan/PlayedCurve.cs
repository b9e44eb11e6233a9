using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>All levels as four players find them.</summary>
sealed class PlayedCurve
{
    /// <summary>Games that each player has of a level. The clever one takes his time, and differs less from game to game.</summary>
    public const int Games = 100, CleverGames = 20;

    public PlayedCurve(IEnumerable<LevelData> levels)
    {
        var layouts = levels.Select(level => new BoardLayout(level)).ToList();
        Tiles = layouts.ConvertAll(layout => layout.Tiles.Length);
        OpenTiles = layouts.ConvertAll(layout => layout.Tiles.Count(tile => tile.CoveredBy.Count == 0));
        Hasty = new("hasty", layouts, Player.Hasty);
        Casual = new("casual", layouts, Player.Casual);
        Sensible = new("sensible", layouts, Player.Sensible);
        Clever = [.. layouts.Index().Select(layout =>
            PlayedLevel.Simulate(layout.Index + 1, layout.Item, layout.Item.Level.ElementsPerLevel, Player.Clever, CleverGames))];
    }

    public List<int> Tiles { get; }

    /// <summary>Those on which nothing lies at first.</summary>
    public List<int> OpenTiles { get; }

    public PlayedRoad Hasty { get; }

    /// <summary>Between the hasty and the sensible one, as most people are. The levels are made for him.</summary>
    public PlayedRoad Casual { get; }
    public PlayedRoad Sensible { get; }

    /// <summary>Tells what is luck, whatever streaks change.</summary>
    public List<PlayedLevel> Clever { get; }

    PlayedRoad[] Players => [Hasty, Casual, Sensible];

    public override string ToString() => $"{string.Join('\n', (object[])Players)}\nclever     wins {Clever.Average(level => level.WinShare):0%}";

    public void Draw(string file) => WinChart.Draw(
        file,
        firstLevel: 1,
        [
            .. Players.Select(player => (player.Name, player.WinShares.ToArray())),
            ("clever", [.. Clever.Select(level => level.WinShare)]),
            ("tiles / 120", [.. Tiles.Select(tiles => tiles / 120.0)]),
        ]);
}
