using System.Diagnostics;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Measures how fast chat messages arrive while many teams chat.</summary>
static class CrowdBench
{
    const int Teams = 40, TeamSize = 50;
    const int Messages = 1000, MessagesPerSecond = 100;

    public static IEnumerable<Metric> Run()
    {
        using var folder = new TemporaryFolder();
        using (var server = new ServerProcess(folder.Path, neighbourCount: 0))
        {
            var (receivedCount, delay, memoryPerPlayer) = MeasureDelivery(server);
            yield return Tools.Metric.AtLeast("cloud: messages received on one server", receivedCount, Messages * TeamSize);
            yield return Tools.Metric.AtMost("cloud: ms until 99 % of them were received", delay, 100);
            yield return Tools.Metric.AtMost("cloud: kB of the server's memory per player", memoryPerPlayer, 200);
        }
        using var postgres = new PostgresCluster();
        var connectionString = postgres.CreateDatabase("crowd");
        using ServerProcess first = new(connectionString, neighbourCount: 0), second = new(connectionString, neighbourCount: 0);
        var (receivedOnTwo, delayOnTwo, _) = MeasureDelivery(first, second);
        yield return Tools.Metric.AtLeast("cloud: messages received on two servers", receivedOnTwo, Messages * TeamSize);
        yield return Tools.Metric.AtMost("cloud: ms until 99 % of them were received", delayOnTwo, 300);
    }

    /// <summary>Returns the number of received messages, the milliseconds within which 99 % of them arrived, and the memory that each player adds to
    /// the servers, in kilobytes.</summary>
    static (double Received, double Delay, double MemoryPerPlayer) MeasureDelivery(params ServerProcess[] servers)
    {
        var memoryBefore = servers.Sum(server => server.MemoryKilobytes);
        var players = Enumerable.Range(0, Teams * TeamSize).Select(i => new CrowdPlayer(servers[i % servers.Length].Address)).ToList();
        try
        {
            Parallel.ForEach(players, new ParallelOptions { MaxDegreeOfParallelism = 32 }, player => player.SignIn().Wait());
            Parallel.For(0, Teams, team =>
            {
                var members = players.GetRange(team * TeamSize, TeamSize);
                var teamId = members[0].CreateTeam($"Team {team}").Result;
                foreach (var member in members) member.JoinTeam(teamId).Wait();
            });
            var memoryPerPlayer = (servers.Sum(server => server.MemoryKilobytes) - memoryBefore) / (double)players.Count;
            DeliverMessages(players);
            var delays = players.SelectMany(player => player.Delays).Order().ToList();
            return (delays.Count, delays[delays.Count * 99 / 100], memoryPerPlayer);
        }
        finally
        {
            foreach (var player in players) player.Dispose();
        }
    }

    static void DeliverMessages(List<CrowdPlayer> players)
    {
        var random = new Random(1);
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < Messages; i++)
        {
            _ = players[random.Next(players.Count)].SendMessage();
            var pause = TimeSpan.FromSeconds((i + 1.0) / MessagesPerSecond) - watch.Elapsed;
            if (pause > TimeSpan.Zero) Thread.Sleep(pause);
        }
        for (var tries = 100; tries > 0 && players.Sum(player => player.Delays.Count) < Messages * TeamSize; tries--) Thread.Sleep(100);
    }
}
