using System.Net;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Server;

namespace Trillium.Tests;

public sealed class LeaderboardBanTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Banned_player_stays_out_of_the_rankings_until_the_ban_is_lifted(bool isShared)
    {
        var pathOrConnectionString = isShared ? TestPostgres.CreateDatabase() : folder.GetPath("cloud.db");
        Database CreateDatabase() => isShared ? new PostgresDatabase(pathOrConnectionString) : new SqliteDatabase(pathOrConnectionString);
        Database database = CreateDatabase(), sameDatabase = CreateDatabase();
        using var disposable = database as IDisposable;
        using var sameDisposable = sameDatabase as IDisposable;
        await using var server = new CloudServer(new(database), IPAddress.Loopback, port: 0);
        await server.Start();
        Device Open(string name) => new Device(key => new RemoteCloud(server.Address, key)).SignInAs(name);
        using Device eve = Open("Eve"), other = Open("Eve"), anna = Open("Anna");
        void Push(Device player) => player.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = 2000 });
        int CountRanked() => anna.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players }).GetList("topRanks").Count;
        Push(eve);
        Push(other);
        Push(anna);

        string Toggle(string nameOrId, bool succeeds = true)
        {
            Assert.Equal(succeeds, LeaderboardBans.TryToggle(sameDatabase, nameOrId, out var answer));
            return answer;
        }
        Assert.Contains("\"Evee\"", Toggle("Evee", succeeds: false), StringComparison.Ordinal);
        // Two players have this name.
        Assert.Contains($"{eve.Id}  Eve, 2000", Toggle("Eve", succeeds: false), StringComparison.Ordinal);
        Assert.Equal(3, CountRanked());
        // Another player cannot protect a cheater by using that player's id as a name.
        other.Merge($"User/{other.Id}", new() { ["displayName"] = eve.Id });
        Push(other);
        Toggle(eve.Id);
        Toggle("Anna");
        Assert.Equal(1, CountRanked());
        Assert.Throws<RequestRejectedException>(() => Push(eve));
        // A new name does not hide who was banned.
        eve.Merge($"User/{eve.Id}", new() { ["displayName"] = "Zoe" });
        Assert.Contains($"{eve.Id}  Eve", Toggle(""), StringComparison.Ordinal);
        Toggle("Eve");
        Push(eve);
        Assert.Equal(2, CountRanked());
    }

    [Fact]
    public void Banned_neighbours_and_teams_cause_no_errors()
    {
        var (clock, failures) = (new ManualClock { Date = DateTime.UtcNow }, new List<string>());
        using var host = new CloudHost(new SqliteDatabase(folder.GetPath("town.db")), new() { NeighbourCount = 60 }, clock, failures.Add);
        void Work()
        {
            for (var i = 0; i < 20; i++) host.Work();
        }
        Work();
        using var anna = new Device(key => new LocalCloud(host, key)).SignInAs("Anna");
        string GetFirst(string board) => ((Fields)anna.Call("getTopRanks", new() { ["leaderboardId"] = board }).GetList("topRanks")[0]!)
            .GetString("uid");
        string[] GetBest() => [GetFirst(Leaderboards.Players), GetFirst(Leaderboards.Teams)];
        var best = GetBest();
        foreach (var id in best) Assert.True(LeaderboardBans.TryToggle(new SqliteDatabase(folder.GetPath("town.db")), id, out _));
        clock.Advance(TimeSpan.FromHours(9));
        Work();
        Assert.Empty(failures);
        Assert.Empty(best.Intersect(GetBest()));
    }
}
