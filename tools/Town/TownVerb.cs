using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Lets players live together over bad lines, with rogues among them, and audits.</summary>
static class TownVerb
{
    public static int Run(string[] words)
    {
        var (days, minutes, seed) = (30, 0, 1);
        for (var i = 0; i + 1 < words.Length; i += 2)
        {
            if (words[i] == "--days") days = int.Parse(words[i + 1]);
            if (words[i] == "--served") minutes = int.Parse(words[i + 1]);
            if (words[i] == "--seed") seed = int.Parse(words[i + 1]);
        }
        using var folder = new TemporaryFolder();
        // Refused requests are what this is about, so nobody needs to read of them.
        using var listening = Log.Listen(_ => { });
        var books = new Books();
        var random = new Random(seed);
        var span = minutes > 0 ? ServedTown.Run(minutes, folder.Path, random, books) : SimulatedTown.Run(days, folder.Path, random, books);
        foreach (var wrong in books.Wrong.Distinct().Take(20)) Console.WriteLine($"! {wrong}");
        Console.WriteLine($"{books.Said.Count} messages, {books.Paid.Count} gifts, {books.Refused} requests refused");
        Console.WriteLine($"{span}, {books.Requests} requests, {books.Wrong.Count} wrong");
        return books.Wrong.Count == 0 ? 0 : 1;
    }
}
