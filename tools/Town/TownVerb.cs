using System.Diagnostics;
using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Lets players live together for some days over bad lines, with rogues among them, and audits after each day.</summary>
static class TownVerb
{
    const int People = 100, Rogues = 3;
    const int RoundsADay = 96, FramesARound = 14, FramesToRest = 100;

    public static int Run(string[] words)
    {
        var (days, seed) = (30, 1);
        for (var i = 0; i + 1 < words.Length; i += 2)
        {
            if (words[i] == "--days") days = int.Parse(words[i + 1]);
            if (words[i] == "--seed") seed = int.Parse(words[i + 1]);
        }
        var watch = Stopwatch.StartNew();
        using var folder = new TemporaryFolder();
        // Refused requests are what this is about, so nobody needs to read of them.
        using var listening = Log.Listen(_ => { });
        var books = new Books();
        var random = new Random(seed);
        var clock = new HandClock { Date = new(2026, 9, 20, 0, 0, 0, DateTimeKind.Utc) };
        var database = new SqliteDatabase(Path.Combine(folder.Path, "cloud.db"));
        using var host = new CloudHost(database, new() { Neighbours = 100 }, clock, books.Wrong.Add);
        var people = Enumerable.Range(1, People).Select(number => new Resident(number, host, clock, folder.Path, random, books)).ToList();
        var rogues = Enumerable.Range(1, Rogues).Select(_ => new Rogue(host, random, books)).ToList();
        host.Work();
        using var auditor = new Auditor(new Store(new SqliteDatabase(Path.Combine(folder.Path, "cloud.db")), clock), books);
        var day = 0;
        while (day < days && books.Wrong.Count == 0)
        {
            for (var round = 0; round < RoundsADay; round++) Live(host, clock, people, rogues, auditor.Names(), random);
            // Whatever is under way comes to its end.
            for (var frame = 0; frame < FramesToRest; frame++) Step(host, people, rogues);
            auditor.Check();
            day++;
        }
        foreach (var wrong in books.Wrong.Distinct().Take(20)) Console.WriteLine($"! day {day}: {wrong}");
        Console.WriteLine($"{books.Said.Count} messages, {books.Paid.Count} gifts, {books.Refused} requests refused, seed {seed}, {watch.Elapsed.TotalSeconds:0} s");
        Console.WriteLine($"{day} days, {books.Requests} requests, {books.Wrong.Count} wrong");
        return books.Wrong.Count == 0 ? 0 : 1;
    }

    static void Step(CloudHost host, List<Resident> people, List<Rogue> rogues)
    {
        host.Work();
        foreach (var person in people) person.Step();
        foreach (var rogue in rogues) rogue.Step();
    }

    static void Live(CloudHost host, HandClock clock, List<Resident> people, List<Rogue> rogues, Names names, Random random)
    {
        clock.Pass(TimeSpan.FromDays(1.0 / RoundsADay));
        var active = people.Where(_ => random.Next(8) == 0).ToList();
        foreach (var person in active)
        {
            if (!person.IsAwake) person.Wake();
            else if (random.Next(12) == 0) person.Sleep();
            else person.Act(names.Players);
        }
        foreach (var rogue in rogues) rogue.Try(names.Players.ElementAtOrDefault(random.Next(People)) ?? "", names.Guilds.FirstOrDefault() ?? "none");
        for (var frame = 0; frame < FramesARound; frame++)
        {
            Step(host, frame == 0 ? people : active, rogues);
            // Some end in the middle of what they are doing.
            if (random.Next(40) == 0 && active.Find(person => person.IsAwake) is { } unlucky) unlucky.Sleep();
        }
    }
}
