using System.Text;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Simulated results of all levels, for players with different strategies.</summary>
sealed class SimulatedCurve
{
    /// <summary>Number of simulated games for each level. The clever player takes longer to simulate.</summary>
    public const int Games = 100, CleverGames = 20;

    /// <summary>Values for a sample. Casual players play at least <c>SampleGamesPerLevel</c> games in each level. After the first ten levels, the
    /// other players play only one level in <c>JudgedLevelInterval</c>.</summary>
    const int SampleGamesPerLevel = 15, JudgedLevelInterval = 40;

    /// <param name="isSample">Whether to play fewer games, to save time.</param>
    public SimulatedCurve(IEnumerable<LevelData> levels, bool isSample)
    {
        IsSample = isSample;
        var layouts = levels.Select(level => new BoardLayout(level)).ToList();
        TileCounts = layouts.ConvertAll(layout => layout.Tiles.Length);
        UncoveredTileCounts = layouts.ConvertAll(layout => layout.Tiles.Count(tile => tile.CoveredBy.Count == 0));
        var gameCount = isSample ? SampleGamesPerLevel : Games;
        // Eager, indifferent or wary towards hidden pictures.
        Eager = new("eager", layouts, Player.Eager, gameCount, CurveRules.IsAcceptableForEager);
        Indifferent = new("indifferent", layouts, Player.Indifferent, gameCount, CurveRules.IsAcceptableForIndifferent);
        Wary = new("wary", layouts, Player.Wary, gameCount, CurveRules.AreAllEasyEnough);
        JudgedLevels =
        [
            .. layouts.Index().Where(layout => !isSample || layout.Index < 10 || layout.Index % JudgedLevelInterval == 0).AsParallel().AsOrdered()
                .Select(layout => new JudgedLevel(layout.Index + 1, layout.Item)),
        ];
    }

    public bool IsSample { get; }

    /// <summary>Number of tiles in each level.</summary>
    public List<int> TileCounts { get; }

    /// <summary>Number of tiles in each level that are uncovered at the beginning.</summary>
    public List<int> UncoveredTileCounts { get; }

    /// <summary>Casual players who like to take tiles with a hidden picture. The levels are made for them.</summary>
    public PlayerResults Eager { get; }

    /// <summary>Casual players who treat a tile with a hidden picture like one that matches no other.</summary>
    public PlayerResults Indifferent { get; }

    /// <summary>Casual players who avoid tiles with a hidden picture.</summary>
    public PlayerResults Wary { get; }

    /// <summary>Results of hasty, sensible and clever players. A sample contains only some levels.</summary>
    public List<JudgedLevel> JudgedLevels { get; }

    public override string ToString()
    {
        var text = new StringBuilder("% of games won in each ten levels, by eager, indifferent and wary players\n");
        var tens = Eager.WinRates.Chunk(10).Zip(Indifferent.WinRates.Chunk(10), Wary.WinRates.Chunk(10))
            .Select(ten => $"{100 * PlayerResults.GetWinRate(ten.First):0}/{100 * PlayerResults.GetWinRate(ten.Second):0}"
                + $"/{100 * PlayerResults.GetWinRate(ten.Third):0}");
        foreach (var (index, hundred) in tens.Chunk(10).Index()) text.AppendLine($"{100 * index + 1,5}  {string.Join("  ", hundred)}");
        return text.Append($"{Eager}\n{Indifferent}\n{Wary}\nclever       wins {JudgedLevels.Average(level => level.Clever.WinRate):0%}").ToString();
    }

    public void Draw(string file) => WinChart.Draw(
        file,
        firstLevel: 1,
        (Eager.Name, [.. Eager.WinRates]),
        (Indifferent.Name, [.. Indifferent.WinRates]),
        (Wary.Name, [.. Wary.WinRates]),
        ("tiles / 120", [.. TileCounts.Select(tiles => tiles / 120.0)]));
}
