using System.Diagnostics;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>Runs simulated players in real time, connected to a server process that is killed repeatedly.</summary>
static class ServedTown
{
    const int PlayerCount = 60, RogueCount = 3;

    static readonly TimeSpan frame = TimeSpan.FromSeconds(0.02), minServerLifetime = TimeSpan.FromSeconds(15), settleTime = TimeSpan.FromSeconds(12);

    public static string Run(int minutes, string folder, Random random, AuditLog log)
    {
        var dataPath = Path.Combine(folder, "cloud");
        var (watch, killCount) = (Stopwatch.StartNew(), 0);
        var server = new ServerProcess(dataPath);
        try
        {
            ClientCloud Open(DeviceKey key) => new RemoteCloud(server.Address, key);
            var players = Enumerable.Range(1, PlayerCount).Select(number => new TownPlayer(number, Open, new DeviceClock(), folder, random, log))
                .ToList();
            var rogues = Enumerable.Range(1, RogueCount).Select(_ =>
                new Rogue(Open, onMessage => new SocketConnection(server.Address, onMessage), TimeProvider.System, random, log)).ToList();
            using var auditor = new Auditor(new Store(new SqliteDatabase(Path.Combine(dataPath, "cloud.db")), TimeProvider.System), log);
            while (watch.Elapsed.TotalMinutes < minutes && log.Errors.Count == 0)
            {
                Simulate(players, rogues, auditor, random, minServerLifetime * (1 + random.NextDouble()));
                server.Kill();
                killCount++;
                Simulate(players, rogues, auditor, random, TimeSpan.FromSeconds(random.NextDouble() * 4));
                server = new(dataPath, server.Address);
                Simulate(players, rogues, null, random, settleTime);
                auditor.Check();
            }
        }
        finally
        {
            server.Kill();
        }
        return $"{watch.Elapsed.TotalMinutes:0.#} minutes, {killCount} servers killed";
    }

    /// <param name="auditor">Provides the ids for requests. If null, players only finish what they have begun.</param>
    static void Simulate(List<TownPlayer> players, List<Rogue> rogues, Auditor? auditor, Random random, TimeSpan duration)
    {
        var knownIds = auditor?.GetKnownIds();
        for (var watch = Stopwatch.StartNew(); watch.Elapsed < duration;)
        {
            var frameStart = watch.Elapsed;
            foreach (var player in players)
            {
                if (knownIds is not null && random.Next(100) == 0)
                {
                    if (!player.IsRunning) player.Start();
                    else if (random.Next(60) == 0) player.Stop();
                    else player.Act(knownIds.Players);
                }
                player.Step();
            }
            foreach (var rogue in rogues)
            {
                if (knownIds is not null && random.Next(50) == 0)
                    rogue.Attack(knownIds.Players.ElementAtOrDefault(random.Next(PlayerCount)) ?? "", knownIds.Guilds.FirstOrDefault() ?? "none");
                rogue.Step();
            }
            var pause = frameStart + frame - watch.Elapsed;
            if (pause > TimeSpan.Zero) Thread.Sleep(pause);
        }
    }
}
