using Trillium.Board;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Simulates games of a range of levels and reports the win rates. Other modes play 3D games, or play in a window.</summary>
static class AutoplayVerb
{
    public static int Run(string[] args)
    {
        if (args is ["--window", ..]) return ScreenshotTour.Run(levelCount: args.Length > 1 ? int.Parse(args[1]) : 20);
        if (args is ["table", ..]) return TableVerb.Run(args[1..]);
        if (args is ["holiday", ..]) return HolidayVerb.Run(args[1..]);
        if (args.Length == 0 || !TryReadRange(args[0], out var first, out var last))
            throw new UsageException("Name the levels, such as 1-50.");
        var gamesPerLevel = NumberOptions.Read(args[1..], "--seeds").GetValueOrDefault("--seeds", 20);
        var database = new LevelDatabase("assets");
        last = Math.Min(last, database.DefaultLevel.TotalLevelCount);
        if (last < first) throw new UsageException($"There are only {last} levels.");

        var levels = Enumerable.Range(first, last - first + 1).Select(number => (Number: number, Level: database.GetLevelData(number - 1)!)).ToList();
        var playedLevels = levels.AsParallel().AsOrdered().Select(each => Play(each.Number, each.Level, database.Tiles, gamesPerLevel)).ToList();
        playedLevels.ForEach(Console.WriteLine);
        WinChart.Draw("artifacts/autoplay.png", first, ("sensible", [.. playedLevels.Select(level => level.WinRate)]));

        var wonCount = playedLevels.Count(level => level.WinRate > 0);
        Console.WriteLine($"won {wonCount} of {playedLevels.Count} levels");
        return wonCount == playedLevels.Count ? 0 : 1;
    }

    static PlayedLevel Play(int levelNumber, LevelData level, IEnumerable<TileData> allKinds, int gameCount)
    {
        var layout = new BoardLayout(level);
        var dealtKinds = allKinds.Take(level.ElementsPerLevel).ToArray();
        return new(levelNumber, [.. Enumerable.Range(1, gameCount).Select(seed =>
        {
            var dealtTiles = TileDealer.Deal(level, dealtKinds, new Random(seed));
            var game = new SimulatedGame(layout, dealtKinds.Length, dealtTiles);
            var board = new RealBoard(game, dealtTiles);
            var result = new SensiblePlayer(game).Play();
            board.Check();
            return result;
        })]);
    }

    static bool TryReadRange(string text, out int first, out int last)
    {
        var ends = text.Split('-');
        last = 0;
        return int.TryParse(ends[0], out first) && int.TryParse(ends[^1], out last) && first >= 1 && first <= last;
    }
}
