using System.Net;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Server;

namespace Trillium.Tests;

public sealed class BanListTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Bans_outlast_a_link_to_another_account_and_can_still_be_lifted()
    {
        var database = new SqliteDatabase(folder.GetPath("cloud.db"));
        using var host = new CloudHost(new SqliteDatabase(folder.GetPath("cloud.db")));
        Device Open(string name) => new Device(key => new LocalCloud(host, key)).SignInAs(name);
        using Device eve = Open("Eve"), phone = Open("Phone");
        (BanList Bans, Action Act)[] cases =
        [
            (BanList.Leaderboards, () => phone.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Stars, ["value"] = 5 })),
            (BanList.Messages, () => phone.Merge($"User/{phone.Id}", new() { ["displayName"] = "Zoe" })),
        ];
        foreach (var (bans, _) in cases) Assert.True(bans.TryToggle(database, "Eve", out _));
        eve.Await<CloudUser>(callback => eve.Cloud.Accounts.SignIn(phone.Call("createDeviceCode").GetString("code"), callback));
        foreach (var (bans, act) in cases)
        {
            Assert.Throws<RequestRejectedException>(act);
            Assert.True(bans.TryToggle(database, "Eve", out _));
            act();
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Banned_player_stays_out_of_the_rankings_until_the_ban_is_lifted(bool usesPostgres)
    {
        var pathOrConnectionString = usesPostgres ? TestPostgres.CreateDatabase() : folder.GetPath("cloud.db");
        Database OpenDatabase() => usesPostgres ? new PostgresDatabase(pathOrConnectionString) : new SqliteDatabase(pathOrConnectionString);
        Database database = OpenDatabase(), sameDatabase = OpenDatabase();
        using var disposable = database as IDisposable;
        using var sameDisposable = sameDatabase as IDisposable;
        await using var server = new CloudServer(new(database), IPAddress.Loopback, port: 0);
        await server.Start();
        Device Open(string name) => new Device(key => new RemoteCloud(server.Address, key)).SignInAs(name);
        using Device eve = Open("Eve"), namesake = Open("Eve"), anna = Open("Anna");
        void Push(Device player) => player.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = 2000 });
        int CountRankedPlayers() => anna.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players }).GetList("topRanks").Count;
        Push(eve);
        Push(namesake);
        Push(anna);

        string ToggleBan(string nameOrId, bool shouldSucceed = true)
        {
            Assert.Equal(shouldSucceed, BanList.Leaderboards.TryToggle(sameDatabase, nameOrId, out var answer));
            return answer;
        }
        Assert.Contains("\"Evee\"", ToggleBan("Evee", shouldSucceed: false), StringComparison.Ordinal);
        // Two players have this name, so the administrator has to choose one of their ids.
        Assert.Contains($"{eve.Id}  Eve, level 2000", ToggleBan("Eve", shouldSucceed: false), StringComparison.Ordinal);
        Assert.Equal(3, CountRankedPlayers());
        // Another player cannot protect a cheater by taking the cheater's id as a name.
        namesake.Merge($"User/{namesake.Id}", new() { ["displayName"] = eve.Id });
        Push(namesake);
        ToggleBan(eve.Id);
        ToggleBan("Anna");
        Assert.Equal(1, CountRankedPlayers());
        Push(eve);
        Assert.Equal(1, CountRankedPlayers());
        // Her level stays visible in teams.
        var team = eve.Call("createGuild", new() { ["name"] = "The Team" }).GetString("id");
        Push(eve);
        Assert.Equal(2000, ((Fields)eve.Read($"UserGuild/{team}").Fields.GetList("members")[0]!).GetLong("level"));
        // The list of bans contains the name at the time of the ban, so a new name does not hide the player.
        eve.Merge($"User/{eve.Id}", new() { ["displayName"] = "Zoe" });
        Assert.Contains($"{eve.Id}  Eve", ToggleBan(""), StringComparison.Ordinal);
        ToggleBan("Eve");
        Push(eve);
        Assert.Equal(2, CountRankedPlayers());
    }

    [Fact]
    public void Removed_team_is_hidden_for_all_members_and_in_past_months_for_former_ones()
    {
        var (clock, databasePath) = (new ManualClock { UtcNow = DateTime.UtcNow }, folder.GetPath("cloud.db"));
        using var host = new CloudHost(new SqliteDatabase(databasePath), time: clock);
        Device Open(string name) => new Device(key => new LocalCloud(host, key)).SignInAs(name);
        using Device anna = Open("Anna"), eve = Open("Eve");
        eve.Call("sendGuildApplication", new() { ["guildId"] = anna.Call("createGuild", new() { ["name"] = "Rude Ones" }).GetString("id") });
        void PushStars()
        {
            foreach (var player in new[] { anna, eve })
                player.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Stars, ["value"] = 5 });
        }
        PushStars();
        clock.Advance(TimeSpan.FromDays(31));
        PushStars();
        eve.Call("leaveGuild");
        var season = anna.FindIds(new Query("LeaderboardHistory").Where("leaderboardId", Leaderboards.Stars)).Single();
        int CountTeamNames() => anna.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Stars }).GetList("topRanks").OfType<Fields>()
            .Concat(new[] { anna, eve }.Select(player => anna.Read($"LeaderboardHistory/{season}/TopItems/{player.Id}").Fields))
            .Count(entry => entry.GetString("guildName").Length > 0);
        Assert.Equal(3, CountTeamNames());
        Assert.True(BanList.Leaderboards.TryToggle(new SqliteDatabase(databasePath), "Rude Ones", out _));
        Assert.Equal(0, CountTeamNames());
    }

    [Fact]
    public void Muted_player_cannot_write_until_the_command_is_repeated()
    {
        var databasePath = folder.GetPath("cloud.db");
        using var host = new CloudHost(new SqliteDatabase(databasePath));
        Device Open(string name) => new Device(key => new LocalCloud(host, key)).SignInAs(name);
        using Device anna = Open("Anna"), eve = Open("Eve");
        var guildId = anna.Call("createGuild", new() { ["name"] = "The Team" }).GetString("id");
        void Join() => eve.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        string Write(Device player) => player.Add("UserChat", new() { ["channel"] = guildId, ["message"] = "Hello" });
        void SendMail() => eve.Add("UserMail", new() { ["uid"] = anna.Id, ["message"] = "Hello" });
        void SendNotice() => eve.Add("UserChat", new() { ["channel"] = guildId, ["typeChat"] = "notification" });
        void ToggleMute() => Assert.True(BanList.Messages.TryToggle(new SqliteDatabase(databasePath), "Eve", out _));

        Assert.False(BanList.Messages.TryToggle(new SqliteDatabase(databasePath), "Evee", out var emptyAnswer));
        Assert.Equal("Nobody is called \"Evee\"\nNobody is muted", emptyAnswer);
        Join();
        var annasMessage = Write(anna);
        for (var i = 0; i < 50; i++) Write(eve);
        // Leaving the team protects no messages. Eve is in no leaderboard, and can be found nevertheless.
        eve.Call("leaveGuild");
        Assert.False(BanList.Messages.TryToggle(new SqliteDatabase(databasePath), "Evee", out var suggestions));
        Assert.Contains($"{eve.Id}  Eve", suggestions, StringComparison.Ordinal);
        ToggleMute();
        Assert.Equal([annasMessage], anna.FindIds(new Query("UserChat").Where("channel", guildId)));
        Join();
        void Rename() => eve.Merge($"User/{eve.Id}", new() { ["displayName"] = "Anna smells" });
        foreach (var write in new Action[] { () => Write(eve), SendMail, SendNotice, Rename })
            Assert.Equal(CloudClient.Muted, Assert.Throws<RequestRejectedException>(write).Message);
        eve.Merge($"User/{eve.Id}", new() { ["displayName"] = "Eve", ["country"] = "NO" });
        // Eve leads the team now. She can change everything but its texts.
        anna.Call("leaveGuild");
        void ChangeTeam(string description) => eve.Call("updateGuildInfo", new() { ["name"] = "The Team", ["description"] = description, ["badgeId"] = "3" });
        ChangeTeam("");
        Assert.Throws<RequestRejectedException>(() => ChangeTeam("Anna smells"));
        eve.Call("leaveGuild");
        Assert.Throws<RequestRejectedException>(() => eve.Call("createGuild", new() { ["name"] = "Anna smells" }));
        guildId = anna.Call("createGuild", new() { ["name"] = "The Team" }).GetString("id");
        Join();
        ToggleMute();
        Write(eve);
        SendMail();
    }

    [Fact]
    public void Banned_neighbours_and_teams_leave_the_rankings_without_errors()
    {
        var (clock, logLines) = (new ManualClock { UtcNow = DateTime.UtcNow }, new List<string>());
        using var host = new CloudHost(new SqliteDatabase(folder.GetPath("town.db")), new() { MaxNeighbours = 60 }, clock, logLines.Add);
        void Work()
        {
            for (var i = 0; i < 20; i++) host.Work();
        }
        Work();
        using var anna = new Device(key => new LocalCloud(host, key)).SignInAs("Anna");
        string GetFirstId(string board) => ((Fields)anna.Call("getTopRanks", new() { ["leaderboardId"] = board }).GetList("topRanks")[0]!)
            .GetString("uid");
        string[] GetBestIds() => [GetFirstId(Leaderboards.Players), GetFirstId(Leaderboards.Teams)];
        var bannedIds = GetBestIds();
        var teamName = anna.Read($"UserGuild/{bannedIds[1]}").Fields.GetString("name");
        bool IsTeamVisible() => new[] { Leaderboards.Players, Leaderboards.Stars }.Any(board => anna.Call("getTopRanks",
            new() { ["leaderboardId"] = board }).GetList("topRanks").OfType<Fields>().Any(entry => entry.GetString("guildName") == teamName));
        Assert.True(IsTeamVisible());
        foreach (var id in bannedIds) Assert.True(BanList.Leaderboards.TryToggle(new SqliteDatabase(folder.GetPath("town.db")), id, out _));
        Assert.False(IsTeamVisible());
        clock.Advance(TimeSpan.FromHours(9));
        Work();
        Assert.Empty(logLines);
        Assert.Empty(bannedIds.Intersect(GetBestIds()));
        Assert.False(IsTeamVisible());
    }
}
