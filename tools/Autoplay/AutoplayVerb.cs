using Trillium.Board;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Plays levels of the built collection many times on the game's own board, and reports the results.</summary>
static class AutoplayVerb
{
    public static int Run(string[] args)
    {
        if (args is ["--window", ..]) return Journey.Run(levels: args.Length > 1 ? int.Parse(args[1]) : 20);
        if (args is ["table", ..]) return TableVerb.Run(args[1..]);
        if (args is ["holiday", ..]) return HolidayVerb.Run(args[1..]);
        if (args.Length == 0 || !TryReadRange(args[0], out var first, out var last))
        {
            Console.Error.WriteLine("usage: ./tool autoplay FIRST-LAST [--seeds N] | table [NAME...] | holiday [FEAST...] | --window [LEVELS]");
            return 1;
        }
        var seeds = args.SkipWhile(word => word != "--seeds").Skip(1).Select(int.Parse).FirstOrDefault(20);
        var database = new LevelDatabase("assets");
        last = Math.Min(last, database.DefaultLevel.TotalLevelCount);
        if (last < first)
        {
            Console.Error.WriteLine($"the collection has {database.DefaultLevel.TotalLevelCount} levels");
            return 1;
        }

        var levels = Enumerable.Range(first, last - first + 1).Select(number => (Number: number, Level: database.GetLevelData(number - 1)!)).ToList();
        var played = levels.AsParallel().AsOrdered().Select(each => Play(each.Number, each.Level, database.Tiles, seeds)).ToList();
        played.ForEach(Console.WriteLine);
        WinChart.Draw("artifacts/autoplay.png", first, ("sensible", [.. played.Select(level => level.WinRate)]));

        var won = played.Count(level => level.WinRate > 0);
        Console.WriteLine($"won {won} of {played.Count} levels");
        return won == played.Count ? 0 : 1;
    }

    static PlayedLevel Play(int number, LevelData level, IEnumerable<TileData> kinds, int games)
    {
        var layout = new BoardLayout(level);
        var dealt = kinds.Take(level.ElementsPerLevel).ToArray();
        return new(number, [.. Enumerable.Range(1, games).Select(seed =>
        {
            var tiles = TileDealer.Deal(level, dealt, new Random(seed));
            var game = new SimulatedGame(layout, dealt.Length, tiles);
            var board = new RealBoard(game, tiles);
            var played = new SensiblePlayer(game).Play();
            board.Check();
            return played;
        })]);
    }

    static bool TryReadRange(string text, out int first, out int last)
    {
        var ends = text.Split('-');
        last = 0;
        return int.TryParse(ends[0], out first) && int.TryParse(ends[^1], out last) && first >= 1 && first <= last;
    }
}
