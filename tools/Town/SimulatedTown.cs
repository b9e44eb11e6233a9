using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Days that pass in seconds: the cloud and all its players work in turn, by one clock.</summary>
static class SimulatedTown
{
    const int People = 100, Rogues = 3;
    const int RoundsADay = 96, FramesARound = 14, FramesToRest = 100;

    /// <summary>Stops after the first day on which something was wrong.</summary>
    public static string Run(int days, string folder, Random random, Books books)
    {
        var clock = new HandClock { Date = new(2026, 9, 20, 0, 0, 0, DateTimeKind.Utc) };
        var file = Path.Combine(folder, "cloud.db");
        using var host = new CloudHost(new SqliteDatabase(file), new() { Neighbours = 100 }, clock, books.Wrong.Add);
        WildCloud Open(DeviceKey key) => new(host, key, random);
        var people = Enumerable.Range(1, People).Select(number => new Resident(number, Open, clock, folder, random, books)).ToList();
        var rogues = Enumerable.Range(1, Rogues).Select(_ =>
            new Rogue(Open, tell => host.Connect(tell), clock, random, books)).ToList();
        host.Work();
        using var founder = new Founder(clock, books);
        using var auditor = new Auditor(new Store(new SqliteDatabase(file), clock), books);
        var day = 0;
        while (day < days && books.Wrong.Count == 0)
        {
            for (var round = 0; round < RoundsADay; round++)
            {
                Live(host, clock, people, rogues, auditor.Names(), random);
                founder.Live(Hand.Frame);
            }
            // Whatever is under way comes to its end.
            for (var frame = 0; frame < FramesToRest; frame++) Step(host, people, rogues);
            auditor.Check();
            day++;
        }
        Console.WriteLine(founder.End());
        return $"{day} days";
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
