using System.Diagnostics;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>The same players in real time, over the network, with a server that is killed again and again.</summary>
static class ServedTown
{
    const int People = 60, Rogues = 3;

    static readonly TimeSpan frame = TimeSpan.FromSeconds(0.02), shortestLife = TimeSpan.FromSeconds(15), rest = TimeSpan.FromSeconds(12);

    public static string Run(int minutes, string folder, Random random, Books books)
    {
        var data = Path.Combine(folder, "cloud");
        var (watch, kills) = (Stopwatch.StartNew(), 0);
        var server = new ServerProcess(data);
        try
        {
            ClientCloud Open(DeviceKey key) => new RemoteCloud(server.Address, key);
            var people = Enumerable.Range(1, People).Select(number => new Resident(number, Open, new DeviceClock(), folder, random, books)).ToList();
            var rogues = Enumerable.Range(1, Rogues).Select(_ =>
                new Rogue(Open, tell => new SocketLine(server.Address, tell), TimeProvider.System, random, books)).ToList();
            using var auditor = new Auditor(new Store(new SqliteDatabase(Path.Combine(data, "cloud.db")), TimeProvider.System), books);
            while (watch.Elapsed.TotalMinutes < minutes && books.Wrong.Count == 0)
            {
                Live(people, rogues, auditor, random, shortestLife * (1 + random.NextDouble()));
                server.Kill();
                kills++;
                Live(people, rogues, auditor, random, TimeSpan.FromSeconds(random.NextDouble() * 4));
                server = new(data, server.Address);
                Live(people, rogues, null, random, rest);
                auditor.Check();
            }
        }
        finally
        {
            server.Kill();
        }
        return $"{watch.Elapsed.TotalMinutes:0.#} minutes, {kills} servers killed";
    }

    /// <param name="auditor">Knows whom to turn to; without one nobody begins anything new.</param>
    static void Live(List<Resident> people, List<Rogue> rogues, Auditor? auditor, Random random, TimeSpan time)
    {
        var names = auditor?.Names();
        for (var watch = Stopwatch.StartNew(); watch.Elapsed < time;)
        {
            var begin = watch.Elapsed;
            foreach (var person in people)
            {
                if (names is not null && random.Next(100) == 0)
                {
                    if (!person.IsAwake) person.Wake();
                    else if (random.Next(60) == 0) person.Sleep();
                    else person.Act(names.Players);
                }
                person.Step();
            }
            foreach (var rogue in rogues)
            {
                if (names is not null && random.Next(50) == 0)
                    rogue.Try(names.Players.ElementAtOrDefault(random.Next(People)) ?? "", names.Guilds.FirstOrDefault() ?? "none");
                rogue.Step();
            }
            var pause = begin + frame - watch.Elapsed;
            if (pause > TimeSpan.Zero) Thread.Sleep(pause);
        }
    }
}
