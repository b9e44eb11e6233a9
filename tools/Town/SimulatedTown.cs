using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Simulates days in seconds: the cloud and all players run in one process and share a clock.</summary>
static class SimulatedTown
{
    const int PlayerCount = 100, RogueCount = 3;
    const int RoundsPerDay = 96, FramesPerRound = 14, SettleFrames = 100;

    /// <summary>Simulates this number of days, but stops after the first one with an error. Returns a summary.</summary>
    public static string Run(int days, string folder, Random random, AuditLog log)
    {
        var clock = new ManualClock { UtcNow = new(2026, 9, 20, 0, 0, 0, DateTimeKind.Utc) };
        var file = Path.Combine(folder, "cloud.db");
        using var host = new CloudHost(new SqliteDatabase(file), new() { MaxNeighbours = 100 }, clock, log.Errors.Add);
        UnreliableCloud Open(DeviceKey key) => new(host, key, random);
        var players = Enumerable.Range(1, PlayerCount).Select(number => new TownPlayer(number, Open, clock, folder, random, log)).ToList();
        var rogues = Enumerable.Range(1, RogueCount).Select(_ =>
            new Rogue(Open, onMessage => host.Connect(onMessage), clock, random, log)).ToList();
        host.Work();
        using var founder = new Founder(clock, log);
        using var auditor = new Auditor(new Store(new SqliteDatabase(file), clock), log);
        var day = 0;
        while (day < days && log.Errors.Count == 0)
        {
            for (var round = 0; round < RoundsPerDay; round++)
            {
                Simulate(host, clock, players, rogues, auditor.GetKnownIds(), random);
                founder.RunFor(InputSimulator.FrameSeconds);
            }
            // Let pending requests finish.
            for (var frame = 0; frame < SettleFrames; frame++) Step(host, players, rogues);
            auditor.Check();
            day++;
        }
        Console.WriteLine(founder.Finish());
        return $"{day} days";
    }

    static void Step(CloudHost host, List<TownPlayer> players, List<Rogue> rogues)
    {
        host.Work();
        foreach (var player in players) player.Step();
        foreach (var rogue in rogues) rogue.Step();
    }

    static void Simulate(CloudHost host, ManualClock clock, List<TownPlayer> players, List<Rogue> rogues, KnownIds knownIds, Random random)
    {
        clock.Advance(TimeSpan.FromDays(1.0 / RoundsPerDay));
        var activePlayers = players.Where(_ => random.Next(8) == 0).ToList();
        foreach (var player in activePlayers)
        {
            if (!player.IsRunning) player.Start();
            else if (random.Next(12) == 0) player.Stop();
            else player.Act(knownIds.Players);
        }
        foreach (var rogue in rogues)
            rogue.Attack(knownIds.Players.ElementAtOrDefault(random.Next(PlayerCount)) ?? "", knownIds.Guilds.FirstOrDefault() ?? "none");
        for (var frame = 0; frame < FramesPerRound; frame++)
        {
            Step(host, frame == 0 ? players : activePlayers, rogues);
            // Close some games, possibly during a request.
            if (random.Next(40) == 0 && activePlayers.Find(player => player.IsRunning) is { } player) player.Stop();
        }
    }
}
