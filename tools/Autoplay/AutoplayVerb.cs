using Trillium.Engine;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Plays levels of the built collection many times and tells how they went.</summary>
static class AutoplayVerb
{
    public static int Run(string[] words)
    {
        if (words is ["--window", ..]) return Journey.Run(levels: words.Length > 1 ? int.Parse(words[1]) : 20);
        if (words.Length == 0 || !TryReadRange(words[0], out var first, out var last))
        {
            Console.Error.WriteLine("usage: ./tool autoplay FIRST-LAST [--seeds N] | --window [LEVELS]");
            return 1;
        }
        Log.Lowest = LogLevel.Error;
        var seeds = words.SkipWhile(word => word != "--seeds").Skip(1).Select(int.Parse).FirstOrDefault(20);
        var database = new LevelDatabase("assets");
        last = Math.Min(last, database.DefaultLevel.TotalLevelCount);
        if (last < first)
        {
            Console.Error.WriteLine($"the collection has {database.DefaultLevel.TotalLevelCount} levels");
            return 1;
        }

        var levels = Enumerable.Range(first, last - first + 1).Select(number => (Number: number, Level: database.GetLevelData(number - 1)!)).ToList();
        var records = levels.AsParallel().AsOrdered().Select(each => LevelRecord.Play(each.Number, each.Level, database.Tiles, seeds)).ToList();
        records.ForEach(Console.WriteLine);
        AutoplayChart.Draw("artifacts/autoplay.png", records);

        var won = records.Count(record => record.Won > 0);
        Console.WriteLine($"won {won} of {records.Count} levels");
        return won == records.Count ? 0 : 1;
    }

    static bool TryReadRange(string text, out int first, out int last)
    {
        var ends = text.Split('-');
        last = 0;
        return int.TryParse(ends[0], out first) && int.TryParse(ends[^1], out last) && first >= 1 && first <= last;
    }
}
