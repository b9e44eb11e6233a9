using System.Text;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>All levels as players find them.</summary>
sealed class PlayedCurve
{
    /// <summary>Games that each player has of a level. The clever one takes his time, and differs less from game to game.</summary>
    public const int Games = 100, CleverGames = 20;

    /// <summary>Games that tell roughly how a ten of levels is, and how few levels all players judge, where time is short.</summary>
    const int GamesInSample = 15, LevelsPerJudged = 40;

    /// <param name="isSample">A minute or two must do, and not a quarter of an hour.</param>
    public PlayedCurve(IEnumerable<LevelData> levels, bool isSample)
    {
        IsSample = isSample;
        var layouts = levels.Select(level => new BoardLayout(level)).ToList();
        Tiles = layouts.ConvertAll(layout => layout.Tiles.Length);
        OpenTiles = layouts.ConvertAll(layout => layout.Tiles.Count(tile => tile.CoveredBy.Count == 0));
        var games = isSample ? GamesInSample : Games;
        Eager = new("eager", layouts, Player.Eager, games, CurveRules.IsRightForEager);
        Indifferent = new("indifferent", layouts, Player.Indifferent, games, CurveRules.IsRightForIndifferent);
        Wary = new("wary", layouts, Player.Wary, games, CurveRules.HasNoWall);
        Judged =
        [
            .. layouts.Index().Where(layout => !isSample || layout.Index < 10 || layout.Index % LevelsPerJudged == 0).AsParallel().AsOrdered()
                .Select(layout => new JudgedLevel(layout.Index + 1, layout.Item)),
        ];
    }

    public bool IsSample { get; }

    public List<int> Tiles { get; }

    /// <summary>Those on which nothing lies at first.</summary>
    public List<int> OpenTiles { get; }

    /// <summary>Most people, those who open hidden tiles as soon as they can. The levels are made for them.</summary>
    public PlayedRoad Eager { get; }

    /// <summary>Most people, those who take a hidden tile like any other.</summary>
    public PlayedRoad Indifferent { get; }

    /// <summary>Those who leave hidden tiles to the end, out of caution.</summary>
    public PlayedRoad Wary { get; }

    public List<JudgedLevel> Judged { get; }

    public override string ToString()
    {
        var text = new StringBuilder("games won in each ten, by the eager, the indifferent and the wary\n");
        var tens = Eager.WinShares.Chunk(10).Zip(Indifferent.WinShares.Chunk(10), Wary.WinShares.Chunk(10))
            .Select(ten => $"{100 * PlayedRoad.Mean(ten.First):0}/{100 * PlayedRoad.Mean(ten.Second):0}/{100 * PlayedRoad.Mean(ten.Third):0}");
        foreach (var (index, hundred) in tens.Chunk(10).Index()) text.AppendLine($"{100 * index + 1,5}  {string.Join("  ", hundred)}");
        return text.Append($"{Eager}\n{Indifferent}\n{Wary}\nclever       wins {Judged.Average(level => level.Clever.WinShare):0%}").ToString();
    }

    public void Draw(string file) => WinChart.Draw(
        file,
        firstLevel: 1,
        (Eager.Name, [.. Eager.WinShares]),
        (Indifferent.Name, [.. Indifferent.WinShares]),
        (Wary.Name, [.. Wary.WinShares]),
        ("tiles / 120", [.. Tiles.Select(tiles => tiles / 120.0)]));
}
