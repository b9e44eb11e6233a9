using System.Diagnostics;
using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Measures how long a player waits for an answer while attackers send expensive requests.</summary>
static class RogueBench
{
    const int Rounds = 20, ManyConnections = 100, SilentConnections = 5000;
    const string DatabaseName = "large";

    /// <summary>Maximum delay of an answer, in milliseconds.</summary>
    const double MaxDelay = 250;

    static readonly TimeSpan measuringTime = TimeSpan.FromSeconds(8);

    static readonly TimeSpan minPauseBetweenMessages = TimeSpan.FromSeconds(0.1);

    /// <summary>The server can take two minutes to notice the end of a season. It then deletes the old entries.</summary>
    static readonly TimeSpan seasonMeasuringTime = TimeSpan.FromMinutes(2.5);

    /// <summary>Kinds of attacks. The function creates the next request of a connection.</summary>
    static readonly (string Name, int Connections, bool ReadsAnswers, Func<RogueConnection, int, Fields> CreateRequest)[] attacks =
    [
        ("no other requests", 0, true, (_, _) => []),
        ("sorting without an index", 1, true, (_, i) => CreateSearch(new Query("User").OrderBy(i % 2 == 0 ? "level" : "displayName"))),
        ("30 subscriptions to all players", 1, true, (connection, i) => i < 30
            ? CreateSubscription(i, new Query("User").Where("level", Comparison.Greater, i)) : CreateProfileUpdate(connection, i)),
        ("30 subscriptions to a full chat", 1, true, (connection, i) => i == 0 ? CreateJoinRequest(1)
            : i <= 30 ? CreateSubscription(i, new Query("UserChat").Where("channel", LargeCloud.GetTeamId(1))
                .OrderBy("updatedAt", isDescending: true) with { Limit = 100 - i })
            : CreateChatMessage(new string('x', 1000), 1)),
        ("5 connections that read no answers", 5, false, (_, i) => CreateSearch(new("User"))),
        ("messages of 199 KB", 1, true, (_, _) => CreateChatMessage(new string('x', 199_000), 1)),
        ("accounts with long keys on 50 connections", 50, true, (connection, i) => (i % 20) switch
        {
            0 => connection.CreateGreeting(padding: 280_000),
            1 => new() { ["do"] = "enterAnonymously" },
            _ => CreateProfileUpdate(connection, i),
        }),
        ("3000 subscriptions to very long queries", ManyConnections, true, (connection, i) => i < 30
            ? CreateSubscription(i, new Query("User").Where("displayName", new string('x', 40_000))) : CreateProfileUpdate(connection, i)),
        ("expensive requests on one connection", 1, true, CreateExpensiveRequest),
        ("expensive requests on 100 connections", ManyConnections, true, CreateExpensiveRequest),
        ("3000 subscriptions with frequent changes", ManyConnections, true, (connection, i) => i < 30
            ? CreateSubscription(i, new Query("User").Where("guild", LargeCloud.GetTeamId(connection.GetHashCode() % 2000 + i)))
            : CreateProfileUpdate(connection, i)),
    ];

    public static IEnumerable<Metric> Run()
    {
        using var folder = new TemporaryFolder();
        var file = folder.GetPath("cloud.db");
        LargeCloud.Build(file);
        using var postgres = new PostgresCluster();
        var connectionString = postgres.CreateDatabase(DatabaseName);
        // Start a server once, to create the table.
        new ServerProcess(connectionString, neighbourCount: 0).Dispose();
        var lastVersion = LargeCloud.Copy(file, postgres, DatabaseName);
        using (var server = new ServerProcess(folder.Path, neighbourCount: 0))
            foreach (var metric in Run("large cloud", server, () => LargeCloud.EndSeason(file))) yield return metric;
        using (var server = new ServerProcess(connectionString, neighbourCount: 0))
            foreach (var metric in Run("PostgreSQL", server, () => LargeCloud.Copy(file, postgres, DatabaseName, lastVersion))) yield return metric;
    }

    static IEnumerable<Metric> Run(string label, ServerProcess server, Action endSeason)
    {
        foreach (var (name, time) in MeasureRequests(server).Result) yield return Metric.AtMost($"{label}: ms to {name}, median", time, 20);
        var idleMemory = server.MemoryKilobytes;
        foreach (var (name, connectionCount, readsAnswers, createRequest) in attacks)
        {
            var connections = Enumerable.Range(0, connectionCount).Select(_ => RogueConnection.ConnectAndSignIn(server.Address).Result).ToList();
            foreach (var connection in connections)
            {
                if (readsAnswers) _ = connection.DiscardMessages();
                _ = SendRepeatedly(connection, createRequest);
            }
            yield return MeasureAttack(label, server, name, connections);
        }
        yield return Metric.AtMost($"{label}: peak memory / memory at rest", server.PeakMemoryKilobytes / (double)idleMemory, 2);
        var silentConnections = Enumerable.Range(0, SilentConnections).Select(_ => RogueConnection.Connect(server.Address).Result).ToList();
        yield return MeasureAttack(label, server, $"{SilentConnections} silent connections", silentConnections);
        endSeason();
        yield return CreateMetric(label, "the end of a month", MeasureDelay(server, seasonMeasuringTime));
    }

    static async Task SendRepeatedly(RogueConnection connection, Func<RogueConnection, int, Fields> createRequest)
    {
        for (var i = 0; ; i++)
        {
            var message = createRequest(connection, i);
            message["number"] = i;
            await connection.Send(message);
        }
    }

    /// <summary>Measures the longest delay of an answer during an attack. Then closes the attackers' connections.</summary>
    static Metric MeasureAttack(string label, ServerProcess server, string name, List<RogueConnection> connections)
    {
        var delay = Metric.RepeatUntil(delay => delay <= MaxDelay, () => MeasureDelay(server, measuringTime));
        foreach (var connection in connections) connection.Dispose();
        return CreateMetric(label, name, delay);
    }

    static Metric CreateMetric(string label, string circumstances, double delay) =>
        Metric.AtMost($"{label}: max. ms for an answer, with {circumstances}", delay, MaxDelay);

    /// <summary>Sends chat messages for this time. Returns the longest delay of an answer, in milliseconds.</summary>
    static double MeasureDelay(ServerProcess server, TimeSpan duration)
    {
        using var player = new CrowdPlayer(server.Address);
        player.SignIn().Wait();
        player.JoinTeam(LargeCloud.GetTeamId(2)).Wait();
        var longestDelay = TimeSpan.Zero;
        // The server accepts only some hundred messages from a player in a week.
        var pause = duration / (CloudSettings.Default.MaxMessagesPerPlayer - 1);
        if (pause < minPauseBetweenMessages) pause = minPauseBetweenMessages;
        for (var watch = Stopwatch.StartNew(); watch.Elapsed < duration;)
        {
            var start = watch.Elapsed;
            player.SendMessage().Wait();
            if (watch.Elapsed - start is var delay && delay > longestDelay) longestDelay = delay;
            Thread.Sleep(pause);
        }
        return longestDelay.TotalMilliseconds;
    }

    /// <summary>Returns common requests with their median duration in milliseconds.</summary>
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
            await Measure("read one's invitations", player.SendRequest("find", CreateSearch(new Query("GuildInvitation").Where("uid", player.Id))));
            await Measure("join a team", player.JoinTeam(LargeCloud.GetTeamId(i * 4 + 3)));
            await Measure("send a message", player.SendMessage());
            await player.Call("leaveGuild", []);
            await Measure("create a team", player.CreateTeam($"Founded {i}"));
            await Measure("delete an account", player.Call("deleteAccount", []));
        }
        return [.. times.Select(one => (one.Key, one.Value.Order().ElementAt(Rounds / 2)))];
    }

    static Fields CreateExpensiveRequest(RogueConnection connection, int i) => (i % 4) switch
    {
        0 => CreateCall("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players }),
        1 => CreateCall("getAroundPlayers", new() { ["leaderboardId"] = Leaderboards.Players, ["count"] = 100, ["uid"] = LargeCloud.GetPlayerId(i) }),
        2 => CreateSearch(new("User")),
        _ => CreateSubscription(i % 30, new Query("User").Where("guild", LargeCloud.GetTeamId(i % 100)) with { Limit = i % 100 + 1 }),
    };

    static Fields CreateSearch(Query query) => new() { ["do"] = "find", ["query"] = WireFormat.Write(query) };
    static Fields CreateSubscription(int subscriptionNumber, Query query) =>
        new() { ["do"] = "listen", ["listener"] = subscriptionNumber + 1_000_000, ["query"] = WireFormat.Write(query) };
    static Fields CreateCall(string name, Fields arguments) => new() { ["do"] = "call", ["name"] = name, ["arguments"] = arguments };
    static Fields CreateJoinRequest(int teamNumber) => CreateCall("sendGuildApplication", new() { ["guildId"] = LargeCloud.GetTeamId(teamNumber) });
    static Fields CreateProfileUpdate(RogueConnection connection, int i) =>
        new() { ["do"] = "merge", ["path"] = $"User/{connection.UserId}", ["fields"] = new Fields { ["level"] = i } };
    static Fields CreateChatMessage(string text, int teamNumber) => new()
    {
        ["do"] = "add", ["collection"] = "UserChat",
        ["fields"] = new Fields { ["channel"] = LargeCloud.GetTeamId(teamNumber), ["typeChat"] = "normal", ["message"] = text },
    };
}
