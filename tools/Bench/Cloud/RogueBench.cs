using System.Diagnostics;
using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Measures how long a player of a large cloud waits for an answer, alone and while others send expensive requests.</summary>
static class Rogues
{
    const int Rounds = 20, ManyConnections = 100, SilentConnections = 5000;
    const string DatabaseName = "large";

    /// <summary>Maximum delay in milliseconds.</summary>
    const double MaxDelay = 250;

    static readonly TimeSpan duration = TimeSpan.FromSeconds(8), pause = TimeSpan.FromSeconds(0.02);

    /// <summary>The requests that each rogue repeats, the number of its connections, and whether it reads the answers.</summary>
    static readonly (string Name, int Connections, bool ReadsAnswers, Func<RogueConnection, int, Fields> Request)[] all =
    [
        ("no other requests", 0, true, (_, _) => []),
        ("sorting without an index", 1, true, (_, i) => CreateFind(new Query("User").OrderBy(i % 2 == 0 ? "level" : "displayName"))),
        ("30 subscriptions to all players", 1, true, (connection, i) => i < 30
            ? CreateSubscription(i, new Query("User").Where("level", Comparison.Greater, i)) : CreateProfileUpdate(connection, i)),
        ("30 subscriptions to a full chat", 1, true, (connection, i) => i == 0 ? CreateApplication(1)
            : i <= 30 ? CreateSubscription(i, new Query("UserChat").Where("channel", LargeCloud.GetTeamId(1))
                .OrderBy("updatedAt", isDescending: true) with { Limit = 100 - i })
            : CreateMessage(new string('x', 1000), 1)),
        ("5 connections that read no answers", 5, false, (_, i) => CreateFind(new("User"))),
        ("messages of 199 KB", 1, true, (_, _) => CreateMessage(new string('x', 199_000), 1)),
        ("accounts with long keys on 50 connections", 50, true, (connection, i) => (i % 20) switch
        {
            0 => connection.CreateGreeting(padding: 280_000),
            1 => new() { ["do"] = "enterAnonymously" },
            _ => CreateProfileUpdate(connection, i),
        }),
        ("3000 subscriptions to very long queries", ManyConnections, true, (connection, i) => i < 30
            ? CreateSubscription(i, new Query("User").Where("displayName", new string('x', 40_000))) : CreateProfileUpdate(connection, i)),
        ("expensive requests on one connection", 1, true, CreateExpensive),
        ("expensive requests on 100 connections", ManyConnections, true, CreateExpensive),
        ("3000 subscriptions with frequent changes", ManyConnections, true, (connection, i) => i < 30
            ? CreateSubscription(i, new Query("User").Where("guild", LargeCloud.GetTeamId(connection.GetHashCode() % 2000 + i)))
            : CreateProfileUpdate(connection, i)),
    ];

    public static IEnumerable<Measure> Run()
    {
        using var folder = new TemporaryFolder();
        var file = folder.File("cloud.db");
        LargeCloud.Build(file);
        using var postgres = new PostgresCluster();
        var database = postgres.CreateDatabase(DatabaseName);
        // Start a server once, to create the table.
        new ServerProcess(database, neighbours: 0).Dispose();
        var copied = LargeCloud.Copy(file, postgres, DatabaseName);
        using (var server = new ServerProcess(folder.Path, neighbours: 0))
            foreach (var measure in Run("large cloud", server, () => LargeCloud.EndSeason(file))) yield return measure;
        using (var server = new ServerProcess(database, neighbours: 0))
            foreach (var measure in Run("PostgreSQL", server, () => LargeCloud.Copy(file, postgres, DatabaseName, copied))) yield return measure;
    }

    static IEnumerable<Measure> Run(string cloud, ServerProcess server, Action endSeason)
    {
        foreach (var (name, wait) in MeasureRequests(server).Result) yield return Measure.AtMost($"{cloud}: ms to {name}, median", wait, 20);
        var idleMemory = server.Memory;
        foreach (var (name, count, readsAnswers, request) in all)
        {
            var connections = Enumerable.Range(0, count).Select(_ => RogueConnection.ConnectAndSignIn(server.Address).Result).ToList();
            foreach (var connection in connections)
            {
                if (readsAnswers) _ = connection.DiscardMessages();
                _ = SendRepeatedly(connection, request);
            }
            yield return MeasureDelay(cloud, server, name, connections);
        }
        yield return Measure.AtMost($"{cloud}: peak memory / memory at rest", server.PeakMemory / (double)idleMemory, 2);
        var silentConnections = Enumerable.Range(0, SilentConnections).Select(_ => RogueConnection.Connect(server.Address).Result).ToList();
        yield return MeasureDelay(cloud, server, $"{SilentConnections} silent connections", silentConnections);
        endSeason();
        yield return MeasureDelay(cloud, server, "the end of a month", []);
    }

    static async Task SendRepeatedly(RogueConnection connection, Func<RogueConnection, int, Fields> request)
    {
        for (var i = 0; ; i++)
        {
            var message = request(connection, i);
            message["number"] = i;
            await connection.Send(message);
        }
    }

    /// <summary>Sends messages for a while and measures the longest delay of an answer.</summary>
    static Measure MeasureDelay(string cloud, ServerProcess server, string name, List<RogueConnection> rogues)
    {
        using var player = new CrowdPlayer(server.Address);
        player.SignIn().Wait();
        player.JoinTeam(LargeCloud.GetTeamId(2)).Wait();
        var maxDelay = TimeSpan.Zero;
        for (var watch = Stopwatch.StartNew(); watch.Elapsed < duration;)
        {
            var start = watch.Elapsed;
            player.SendMessage().Wait();
            if (watch.Elapsed - start is var wait && wait > maxDelay) maxDelay = wait;
            Thread.Sleep(pause);
        }
        foreach (var rogue in rogues) rogue.Dispose();
        return Measure.AtMost($"{cloud}: max. ms for an answer, with {name}", maxDelay.TotalMilliseconds, MaxDelay);
    }

    /// <summary>Measures the median duration of common requests.</summary>
    static async Task<List<(string, double)>> MeasureRequests(ServerProcess server)
    {
        var times = new Dictionary<string, List<double>>();
        async Task Measure(string name, Task request)
        {
            var watch = Stopwatch.StartNew();
            await request;
            if (!times.TryGetValue(name, out var list)) times.Add(name, list = []);
            list.Add(watch.Elapsed.TotalMilliseconds);
        }
        for (var i = 0; i < Rounds; i++)
        {
            using var player = new CrowdPlayer(server.Address);
            await player.SignIn();
            await Measure("read one's invitations", player.SendRequest("find", CreateFind(new Query("GuildInvitation").Where("uid", player.Id))));
            await Measure("join a team", player.JoinTeam(LargeCloud.GetTeamId(i * 4 + 3)));
            await Measure("send a message", player.SendMessage());
            await player.Call("leaveGuild", []);
            await Measure("create a team", player.CreateTeam($"Founded {i}"));
            await Measure("delete an account", player.Call("deleteAccount", []));
        }
        return [.. times.Select(one => (one.Key, one.Value.Order().ElementAt(Rounds / 2)))];
    }

    static Fields CreateExpensive(RogueConnection connection, int i) => (i % 4) switch
    {
        0 => CreateCall("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players }),
        1 => CreateCall("getAroundPlayers", new() { ["leaderboardId"] = Leaderboards.Players, ["count"] = 100, ["uid"] = LargeCloud.GetPlayerId(i) }),
        2 => CreateFind(new("User")),
        _ => CreateSubscription(i % 30, new Query("User").Where("guild", LargeCloud.GetTeamId(i % 100)) with { Limit = i % 100 + 1 }),
    };

    static Fields CreateFind(Query query) => new() { ["do"] = "find", ["query"] = WireFormat.Write(query) };
    static Fields CreateSubscription(int number, Query query) =>
        new() { ["do"] = "listen", ["listener"] = number + 1_000_000, ["query"] = WireFormat.Write(query) };
    static Fields CreateCall(string name, Fields arguments) => new() { ["do"] = "call", ["name"] = name, ["arguments"] = arguments };
    static Fields CreateApplication(int team) => CreateCall("sendGuildApplication", new() { ["guildId"] = LargeCloud.GetTeamId(team) });
    static Fields CreateProfileUpdate(RogueConnection connection, int i) =>
        new() { ["do"] = "merge", ["path"] = $"User/{connection.User}", ["fields"] = new Fields { ["level"] = i } };
    static Fields CreateMessage(string text, int team) => new()
    {
        ["do"] = "add", ["collection"] = "UserChat",
        ["fields"] = new Fields { ["channel"] = LargeCloud.GetTeamId(team), ["typeChat"] = "normal", ["message"] = text },
    };
}
