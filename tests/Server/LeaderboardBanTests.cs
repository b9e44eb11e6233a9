using System.Net;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Server;

namespace Trillium.Tests;

public sealed class UnrankedTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Who_is_taken_out_of_the_rankings_of_a_running_server_stays_out_until_let_in_again(bool isShared)
    {
        var address = isShared ? Databases.Next() : folder.File("cloud.db");
        Database Find() => isShared ? new PostgresDatabase(address) : new SqliteDatabase(address);
        Database database = Find(), same = Find();
        using var first = database as IDisposable;
        using var second = same as IDisposable;
        await using var server = new CloudServer(new(database), IPAddress.Loopback, port: 0);
        await server.Start();
        Device Open(string name) => new Device(key => new RemoteCloud(server.Address, key)).Named(name);
        using Device eve = Open("Eve"), other = Open("Eve"), anna = Open("Anna");
        void Push(Device player) => player.Call("pushLeaderboardData", new() { ["leaderboardId"] = Boards.Players, ["value"] = 2000 });
        int Count() => anna.Call("getTopRanks", new() { ["leaderboardId"] = Boards.Players }).List("topRanks").Count;
        Push(eve);
        Push(other);
        Push(anna);

        // Two have that name.
        Assert.Contains($"{eve.Id}  Eve, 2000", Unranked.Toggle(same, "Eve"), StringComparison.Ordinal);
        Assert.Equal(3, Count());
        // Nobody hides behind a friend who is called by their id.
        other.Merge($"User/{other.Id}", new() { ["displayName"] = eve.Id });
        Push(other);
        Unranked.Toggle(same, eve.Id);
        Unranked.Toggle(same, "Anna");
        Assert.Equal(1, Count());
        Assert.Throws<Refusal>(() => Push(eve));
        Unranked.Toggle(same, eve.Id);
        Push(eve);
        Assert.Equal(2, Count());
    }

    [Fact]
    public void The_town_lives_on_without_a_neighbour_and_a_team_in_its_rankings()
    {
        var (clock, failures) = (new HandClock { Date = DateTime.UtcNow }, new List<string>());
        using var host = new CloudHost(new SqliteDatabase(folder.File("town.db")), new() { Neighbours = 60 }, clock, failures.Add);
        void Work()
        {
            for (var i = 0; i < 20; i++) host.Work();
        }
        Work();
        using var anna = new Device(key => new LocalCloud(host, key)).Named("Anna");
        string First(string board) => ((Fields)anna.Call("getTopRanks", new() { ["leaderboardId"] = board }).List("topRanks")[0]!).Text("uid");
        string[] Best() => [First(Boards.Players), First(Boards.Teams)];
        var best = Best();
        foreach (var id in best) Unranked.Toggle(new SqliteDatabase(folder.File("town.db")), id);
        clock.Pass(TimeSpan.FromHours(9));
        Work();
        Assert.Empty(failures);
        Assert.Empty(best.Intersect(Best()));
    }
}
