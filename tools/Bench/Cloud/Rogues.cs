using System.Diagnostics;
using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>How long an honest player of a large cloud waits for an answer, alone and beside those who ask for all that they can think of.</summary>
static class Rogues
{
    const int Rounds = 20, Many = 100, Silent = 5000;
    const string Large = "large";

    /// <summary>Milliseconds that nobody has to wait longer.</summary>
    const double Longest = 250;

    static readonly TimeSpan time = TimeSpan.FromSeconds(8), pause = TimeSpan.FromSeconds(0.02);

    /// <summary>What each does again and again, on how many lines, and whether it listens to the answers.</summary>
    static readonly (string Name, int Lines, bool Listens, Func<RogueLine, int, Fields> Request)[] all =
    [
        ("nobody", 0, true, (_, _) => []),
        ("sorts without an index", 1, true, (_, i) => Find(new Query("User").OrderBy(i % 2 == 0 ? "level" : "displayName"))),
        ("thirty live queries on all players", 1, true, (line, i) => i < 30
            ? Listen(i, new Query("User").Where("level", Comparison.Greater, i)) : Rename(line, i)),
        ("thirty live queries on a full chat", 1, true, (line, i) => i == 0 ? Join(1)
            : i <= 30 ? Listen(i, new Query("UserChat").Where("channel", LargeCloud.TeamOf(1))
                .OrderBy("updatedAt", isDescending: true) with { Limit = 100 - i })
            : Write(new string('x', 1000), 1)),
        ("five lines that never read", 5, false, (_, i) => Find(new("User"))),
        ("messages of 199 KB", 1, true, (_, _) => Write(new string('x', 199_000), 1)),
        ("accounts with fifty long keys", 50, true, (line, i) => (i % 20) switch
        {
            0 => line.Greeting(burden: 280_000),
            1 => new() { ["do"] = "enterAnonymously" },
            _ => Rename(line, i),
        }),
        ("three thousand questions of many pages", Many, true, (line, i) => i < 30
            ? Listen(i, new Query("User").Where("displayName", new string('x', 40_000))) : Rename(line, i)),
        ("whatever takes longest, on one line", 1, true, Dear),
        ("whatever takes longest, on a hundred lines", Many, true, Dear),
        ("three thousand live queries, and news for them", Many, true, (line, i) => i < 30
            ? Listen(i, new Query("User").Where("guild", LargeCloud.TeamOf(line.GetHashCode() % 2000 + i))) : Rename(line, i)),
    ];

    public static IEnumerable<Measure> Run()
    {
        using var folder = new TemporaryFolder();
        var file = folder.File("cloud.db");
        LargeCloud.Build(file);
        using var postgres = new PostgresCluster();
        var database = postgres.Create(Large);
        // Makes the table there.
        new ServerProcess(database, neighbours: 0).Dispose();
        var copied = LargeCloud.Copy(file, postgres, Large);
        using (var server = new ServerProcess(folder.Path, neighbours: 0))
            foreach (var measure in Run("large cloud", server, () => LargeCloud.EndSeason(file))) yield return measure;
        using (var server = new ServerProcess(database, neighbours: 0))
            foreach (var measure in Run("PostgreSQL", server, () => LargeCloud.Copy(file, postgres, Large, copied))) yield return measure;
    }

    static IEnumerable<Measure> Run(string cloud, ServerProcess server, Action endSeason)
    {
        foreach (var (name, wait) in Requests(server).Result) yield return Measure.AtMost($"{cloud}: ms to {name}, median", wait, 20);
        var rest = server.Memory;
        foreach (var (name, count, listens, request) in all)
        {
            var lines = Enumerable.Range(0, count).Select(_ => RogueLine.Open(server.Address).Result).ToList();
            foreach (var line in lines)
            {
                if (listens) _ = line.Listen();
                _ = Bother(line, request);
            }
            yield return Beside(cloud, server, name, lines);
        }
        yield return Measure.AtMost($"{cloud}: times its memory at rest, beside them", server.PeakMemory / (double)rest, 2);
        var silent = Enumerable.Range(0, Silent).Select(_ => RogueLine.Connect(server.Address).Result).ToList();
        yield return Beside(cloud, server, $"{Silent} silent lines", silent);
        endSeason();
        yield return Beside(cloud, server, "the end of a month", []);
    }

    static async Task Bother(RogueLine line, Func<RogueLine, int, Fields> request)
    {
        for (var i = 0; ; i++)
        {
            var message = request(line, i);
            message["number"] = i;
            await line.Say(message);
        }
    }

    /// <summary>Talks for a while, and tells the longest wait for an answer.</summary>
    static Measure Beside(string cloud, ServerProcess server, string name, List<RogueLine> rogues)
    {
        using var player = new CrowdPlayer(server.Address);
        player.Enter().Wait();
        player.Join(LargeCloud.TeamOf(2)).Wait();
        var longest = TimeSpan.Zero;
        for (var watch = Stopwatch.StartNew(); watch.Elapsed < time;)
        {
            var start = watch.Elapsed;
            player.Say().Wait();
            if (watch.Elapsed - start is var wait && wait > longest) longest = wait;
            Thread.Sleep(pause);
        }
        foreach (var rogue in rogues) rogue.Dispose();
        return Measure.AtMost($"{cloud}: ms of wait beside {name}", longest.TotalMilliseconds, Longest);
    }

    /// <summary>What players do every day, by the median of some who do it.</summary>
    static async Task<List<(string, double)>> Requests(ServerProcess server)
    {
        var times = new Dictionary<string, List<double>>();
        async Task Take(string name, Task request)
        {
            var watch = Stopwatch.StartNew();
            await request;
            if (!times.TryGetValue(name, out var list)) times.Add(name, list = []);
            list.Add(watch.Elapsed.TotalMilliseconds);
        }
        for (var i = 0; i < Rounds; i++)
        {
            using var player = new CrowdPlayer(server.Address);
            await player.Enter();
            await Take("see one's invitations", player.Ask("find", Find(new Query("GuildInvitation").Where("uid", player.Id))));
            await Take("join a team", player.Join(LargeCloud.TeamOf(i * 4 + 3)));
            await Take("say something", player.Say());
            await player.Call("leaveGuild", []);
            await Take("found a team", player.Found($"Founded {i}"));
            await Take("delete an account", player.Call("deleteAccount", []));
        }
        return [.. times.Select(one => (one.Key, one.Value.Order().ElementAt(Rounds / 2)))];
    }

    static Fields Dear(RogueLine line, int i) => (i % 4) switch
    {
        0 => Call("getTopRanks", new() { ["leaderboardId"] = Boards.Players }),
        1 => Call("getAroundPlayers", new() { ["leaderboardId"] = Boards.Players, ["count"] = 100, ["uid"] = LargeCloud.PlayerOf(i) }),
        2 => Find(new("User")),
        _ => Listen(i % 30, new Query("User").Where("guild", LargeCloud.TeamOf(i % 100)) with { Limit = i % 100 + 1 }),
    };

    static Fields Find(Query query) => new() { ["do"] = "find", ["query"] = Wire.Write(query) };
    static Fields Listen(int number, Query query) => new() { ["do"] = "listen", ["listener"] = number + 1_000_000, ["query"] = Wire.Write(query) };
    static Fields Call(string name, Fields arguments) => new() { ["do"] = "call", ["name"] = name, ["arguments"] = arguments };
    static Fields Join(int team) => Call("sendGuildApplication", new() { ["guildId"] = LargeCloud.TeamOf(team) });
    static Fields Rename(RogueLine line, int i) =>
        new() { ["do"] = "merge", ["path"] = $"User/{line.User}", ["fields"] = new Fields { ["level"] = i } };
    static Fields Write(string text, int team) => new()
    {
        ["do"] = "add", ["collection"] = "UserChat",
        ["fields"] = new Fields { ["channel"] = LargeCloud.TeamOf(team), ["typeChat"] = "normal", ["message"] = text },
    };
}
