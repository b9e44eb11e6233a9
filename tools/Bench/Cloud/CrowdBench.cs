using System.Diagnostics;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Two thousand players in forty teams, all subscribed to their chats, while a hundred messages are written per second.</summary>
static class Crowd
{
    const int Teams = 40, Members = 50;
    const int Messages = 1000, MessagesPerSecond = 100;

    public static IEnumerable<Measure> Run()
    {
        using var folder = new TemporaryFolder();
        using (var server = new ServerProcess(folder.Path, neighbours: 0))
        {
            var (received, delay, memory) = MeasureDelivery(server);
            yield return Tools.Measure.AtLeast("cloud: messages received on one server", received, Messages * Members);
            yield return Tools.Measure.AtMost("cloud: ms until 99 % of them were received", delay, 100);
            yield return Tools.Measure.AtMost("cloud: kB of the server's memory per player", memory, 200);
        }
        using var postgres = new PostgresCluster();
        var database = postgres.CreateDatabase("crowd");
        using ServerProcess first = new(database, neighbours: 0), second = new(database, neighbours: 0);
        var (receivedByAll, delayOfAll, _) = MeasureDelivery(first, second);
        yield return Tools.Measure.AtLeast("cloud: messages received on two servers", receivedByAll, Messages * Members);
        yield return Tools.Measure.AtMost("cloud: ms until 99 % of them were received", delayOfAll, 300);
    }

    /// <summary>Returns how many messages were received, the delay in milliseconds of all but one percent, and the memory per player.</summary>
    static (double Received, double Delay, double Memory) MeasureDelivery(params ServerProcess[] servers)
    {
        var before = servers.Sum(server => server.Memory);
        var players = Enumerable.Range(0, Teams * Members).Select(i => new CrowdPlayer(servers[i % servers.Length].Address)).ToList();
        try
        {
            Parallel.ForEach(players, new ParallelOptions { MaxDegreeOfParallelism = 32 }, player => player.SignIn().Wait());
            Parallel.For(0, Teams, team =>
            {
                var members = players.GetRange(team * Members, Members);
                var guild = members[0].CreateTeam($"Team {team}").Result;
                foreach (var member in members) member.JoinTeam(guild).Wait();
            });
            var memory = (servers.Sum(server => server.Memory) - before) / (double)players.Count;
            SendMessages(players);
            var delays = players.SelectMany(player => player.Delays).Order().ToList();
            return (delays.Count, delays[delays.Count * 99 / 100], memory);
        }
        finally
        {
            foreach (var player in players) player.Dispose();
        }
    }

    static void SendMessages(List<CrowdPlayer> players)
    {
        var random = new Random(1);
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < Messages; i++)
        {
            _ = players[random.Next(players.Count)].SendMessage();
            var pause = TimeSpan.FromSeconds((i + 1.0) / MessagesPerSecond) - watch.Elapsed;
            if (pause > TimeSpan.Zero) Thread.Sleep(pause);
        }
        for (var left = 100; left > 0 && players.Sum(player => player.Delays.Count) < Messages * Members; left--) Thread.Sleep(100);
    }
}
