using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

public class RankTests : CloudTest
{
    readonly ManualClock clock = new() { UtcNow = new(2026, 3, 15, 12, 0, 0, DateTimeKind.Utc) };
    readonly Dictionary<string, string> namesById = [];

    protected override TimeProvider Time => clock;

    /// <summary>Signs in a player with this name and country on a new device.</summary>
    Device Open(string name, string country = "SE")
    {
        var device = Open().SignInAs(name);
        device.Merge($"User/{device.Id}", new() { ["country"] = country });
        namesById[device.Id] = name;
        return device;
    }

    static void Push(Device device, long value, string leaderboardId = Leaderboards.Players) =>
        device.Call("pushLeaderboardData",
            new() { ["leaderboardId"] = leaderboardId, ["value"] = value, ["uid"] = "somebody", ["expireTime"] = 86400 * 100 });

    string Format(IReadOnlyList<object?> entries) =>
        string.Join(' ', entries.OfType<Fields>()
            .Select(entry => $"{entry.GetLong("currentRank")}{namesById[entry.GetString("uid")]}{entry.GetLong("value")}"));

    [Fact]
    public void Entries_are_ranked_by_value_and_then_by_time()
    {
        var (anna, bo, cia, dag, eva) = (Open("Anna"), Open("Bo", "NO"), Open("Cia"), Open("Dag"), Open("Eva", "NO"));
        Push(bo, 50);
        Push(anna, 50);
        Push(cia, 70);
        Push(dag, 10);
        Push(bo, 40);
        Assert.Throws<RequestRejectedException>(() => Push(dag, -1));
        Assert.Throws<RequestRejectedException>(() => Push(dag, 1L << 40));
        Assert.Throws<RequestRejectedException>(() => Push(dag, 5, "nothing"));
        string GetTop(string country) =>
            Format(dag.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players, ["filterValue"] = country }).GetList("topRanks"));
        string GetAround(Device player, int count, bool isCountryOnly = false) =>
            Format(player.Call("getAroundPlayers", new()
            {
                ["leaderboardId"] = Leaderboards.Players, ["count"] = count, ["filtered"] = isCountryOnly,
            })
                .GetList("aroundPlayers"));
        long GetRank(Device player, bool isCountryOnly = false, string uid = "") =>
            player.Call("getRank", new() { ["leaderboardId"] = Leaderboards.Players, ["filtered"] = isCountryOnly, ["uid"] = uid })
                .GetLong("currentRank");

        Assert.Equal("0Cia70 1Bo50 2Anna50 3Dag10", GetTop("all"));
        Assert.Equal("0Cia70 1Anna50 2Dag10", GetTop("SE"));
        Assert.Equal([0, 1, 2, 3, -1], new[] { cia, bo, anna, dag, eva }.Select(player => GetRank(player)));
        Assert.Equal([1, 2], [GetRank(anna, isCountryOnly: true), GetRank(eva, uid: anna.Id)]);
        Assert.Equal("0Cia70 1Bo50 2Anna50", GetAround(bo, 3));
        Assert.Equal("0Cia70 1Bo50 2Anna50", GetAround(cia, 3));
        Assert.Equal("1Bo50 2Anna50 3Dag10", GetAround(dag, 3));
        Assert.Equal("0Cia70 1Bo50 2Anna50 3Dag10", GetAround(anna, 9));
        Assert.Equal("1Anna50 2Dag10", GetAround(dag, 2, isCountryOnly: true));
        Assert.Equal("", GetAround(eva, 3));
    }

    [Fact]
    public void Team_stays_in_the_ranking_of_its_country_until_its_last_member_has_left()
    {
        var (anna, bo) = (Open("Anna"), Open("Bo", "NO"));
        var guildId = anna.Call("createGuild", new() { ["name"] = "The Team", ["badgeId"] = "5", ["country"] = "SE" }).GetString("id");
        bo.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        Push(bo, 0, Leaderboards.Teams);
        // Returns the name, the badge and the number of members of each team.
        string GetTeams(string country) => string.Join('|',
            anna.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Teams, ["filterValue"] = country }).GetList("topRanks").OfType<Fields>()
                .Select(team => $"{team.GetString("displayName")} {team.GetString("badgeId")} {team.GetLong("countMember")}"));
        Assert.Equal(("The Team 5 2", ""), (GetTeams("SE"), GetTeams("NO")));
        anna.Call("leaveGuild");
        Assert.Equal("The Team 5 1", GetTeams("SE"));
        bo.Call("leaveGuild");
        Assert.Equal("", GetTeams("SE"));
    }

    [Fact]
    public void New_country_applies_to_all_entries_of_the_player_and_to_the_team_that_they_have_founded()
    {
        var (anna, bo) = (Open("Anna", "XX"), Open("Bo", "NO"));
        var guildId = anna.Call("createGuild", new() { ["name"] = "Roses", ["country"] = "XX" }).GetString("id");
        bo.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        string[] boards = [Leaderboards.Players, Leaderboards.Stars, Leaderboards.Teams];
        foreach (var board in boards) Push(anna, 5, board);
        anna.Merge($"User/{anna.Id}", new() { ["displayName"] = "Ann", ["country"] = "SE" });
        bo.Merge($"User/{bo.Id}", new() { ["country"] = "DK" });
        Assert.All(boards, board => Assert.Single(
            bo.Call("getTopRanks", new() { ["leaderboardId"] = board, ["filterValue"] = "SE" }).GetList("topRanks")));
        var team = bo.Read($"UserGuild/{guildId}").Fields;
        Assert.Equal(("SE", "Ann"), (team.GetString("country"), team.GetList("members").OfType<Fields>().First().GetString("name")));
    }

    [Fact]
    public void New_names_appear_in_all_rankings_and_past_months_keep_the_team_of_that_time()
    {
        var (anna, bo) = (Open("Anna"), Open("Bo"));
        var guildId = anna.Call("createGuild", new() { ["name"] = "Roses" }).GetString("id");
        bo.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        Push(anna, 5, Leaderboards.Stars);
        clock.Advance(TimeSpan.FromDays(31));
        Push(anna, 7, Leaderboards.Stars);
        var season = anna.FindIds(new Query("LeaderboardHistory").Where("leaderboardId", Leaderboards.Stars)).Single();
        string Describe(Fields entry) =>
            $"{entry.GetString("displayName")} {entry.GetString("portrait")} {entry.GetString("filterValue")} {entry.GetString("guildName")}";
        // Returns what the current month, the result of the last one and the list of its results show of Anna.
        string[] GetEntries() =>
        [
            Describe((Fields)bo.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Stars }).GetList("topRanks").Single()!),
            Describe(bo.Read($"LeaderboardHistory/{season}/TopItems/{anna.Id}").Fields),
            Describe(bo.Await<IReadOnlyList<Document>>(callback => bo.Cloud.Documents.Find(new($"LeaderboardHistory/{season}/TopItems"), callback))
                .Single().Fields),
        ];

        anna.Merge($"User/{anna.Id}", new() { ["displayName"] = "Ann", ["portrait"] = "fox", ["country"] = "SE" });
        anna.Call("updateGuildInfo", new() { ["name"] = "Tulips" });
        Assert.Equal(["Ann fox SE Tulips", "Ann fox SE Tulips", "Ann fox SE Tulips"], GetEntries());
        anna.Call("leaveGuild");
        Assert.Equal(["Ann fox SE ", "Ann fox SE Tulips", "Ann fox SE Tulips"], GetEntries());
        bo.Call("leaveGuild");
        Assert.Equal(["Ann fox SE ", "Ann fox SE ", "Ann fox SE "], GetEntries());
    }

    [Fact]
    public void Player_who_continues_with_a_less_advanced_garden_has_its_level_in_the_ranking()
    {
        var anna = Open("Anna");
        long Push(long level, bool replaces) => anna.Call("pushLeaderboardData",
            new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = level, ["replaces"] = replaces }).GetLong("value");
        Assert.Equal((50, 50, 8), (Push(50, false), Push(8, false), Push(8, true)));
    }

    [Fact]
    public void Repeated_report_of_stars_counts_once()
    {
        var (phone, desktop) = (Open("Anna"), Open());
        var token = phone.Call("generateAccessToken", new() { ["uid"] = phone.Id }).GetString("accessToken");
        desktop.Await<CloudUser>(callback => desktop.Cloud.Accounts.SignIn(token, callback));
        long Send(Device device, int stars, string reportId) => device.Call("pushLeaderboardData",
            new() { ["leaderboardId"] = Leaderboards.Stars, ["value"] = stars, ["reportId"] = reportId }).GetLong("value");
        Assert.Equal(30, Send(phone, 30, "a"));
        // The answer to the phone is lost, and the other device sends many reports before the phone repeats its own.
        for (var i = 1; i <= 60; i++) Assert.Equal(30 + i, Send(desktop, 1, $"desk{i}"));
        Assert.Equal(90, Send(phone, 30, "a"));
        Assert.Equal(95, Send(phone, 5, "b"));
        // Older versions of the game send no id, so each of their reports counts.
        Assert.Equal(100, Send(phone, 5, ""));
        Assert.Equal(105, Send(phone, 5, ""));
        // After a lost answer, a device repeats its report even if it has been linked to another account since.
        var laptop = Open("Anna");
        Assert.Equal(7, Send(laptop, 7, "c"));
        laptop.Await<CloudUser>(callback => laptop.Cloud.Accounts.SignIn(phone.Call("createDeviceCode").GetString("code"), callback));
        Assert.Equal((112, 112), (Send(laptop, 7, "c"), Send(phone, 5, "b")));
    }

    /// <param name="phoneName">The player's name in the account that the laptop enters; empty for none.</param>
    [Theory]
    [InlineData("", "Laptop", "SE")]
    [InlineData("Anna", "Anna", "NO")]
    public void Name_and_stars_are_not_lost_when_the_device_is_linked_to_another_account(
        string phoneName, string expectedName, string expectedCountry)
    {
        Device laptop = Open("Laptop"), phone = Open();
        phone.SignIn("phone");
        phone.Merge($"User/{phone.Id}", new() { ["country"] = "NO", ["isShared"] = true });
        if (phoneName.Length > 0) phone.Merge($"User/{phone.Id}", new() { ["displayName"] = phoneName });
        Push(laptop, 3, Leaderboards.Stars);
        clock.Advance(TimeSpan.FromDays(31));
        foreach (var device in new[] { laptop, phone }) Push(device, 5, Leaderboards.Stars);
        laptop.Await<CloudUser>(callback => laptop.Cloud.Accounts.SignIn(phone.Call("createDeviceCode").GetString("code"), callback));
        var lastMonth = phone.FindIds(new Query("LeaderboardHistory").Where("leaderboardId", Leaderboards.Stars)).Single();
        Fields[] entries =
        [
            (Fields)phone.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Stars }).GetList("topRanks").Single()!,
            phone.Read($"LeaderboardHistory/{lastMonth}/TopItems/{phone.Id}").Fields,
        ];
        Assert.Equal([(phone.Id, expectedName, 10, expectedCountry), (phone.Id, expectedName, 3, expectedCountry)], entries.Select(entry =>
            (entry.GetString("uid"), entry.GetString("displayName"), entry.GetLong("value"), entry.GetString("filterValue"))));
    }

    [Fact]
    public void Season_closes_once_and_expired_documents_are_deleted()
    {
        var (anna, bo) = (Open("Anna"), Open("Bo"));
        Push(anna, 5, Leaderboards.Test);
        Push(anna, 6, Leaderboards.Test);
        Push(bo, 7, Leaderboards.Test);
        Push(bo, 30);
        bo.Merge($"User/{bo.Id}", new() { ["ttl"] = Timestamp.From(clock.UtcNow.AddDays(30)) });
        var unused = Open();
        unused.SignIn("never played");
        unused.Merge($"User/{unused.Id}", new() { ["firebaseUserId"] = unused.Id, ["ttl"] = Timestamp.From(clock.UtcNow.AddDays(30)) });

        // This account has no name, but another device can sign in to it, so it must not be deleted.
        var shared = Open();
        shared.SignIn("shared by code");
        shared.Merge($"User/{shared.Id}", new() { ["isShared"] = true, ["ttl"] = Timestamp.From(clock.UtcNow.AddDays(30)) });

        // 23:00 on 31 March in the time zone of the seasons, an hour before the season ends.
        clock.UtcNow = new(2026, 4, 1, 7, 0, 0, DateTimeKind.Utc);
        Push(anna, 1, Leaderboards.Test);
        clock.UtcNow = new(2026, 6, 20, 0, 0, 0, DateTimeKind.Utc);
        Push(bo, 2, Leaderboards.Test);
        var season = Assert.Single(anna.Await<IReadOnlyList<Document>>(callback => anna.Cloud.Documents.Find(new("LeaderboardHistory"), callback)));
        Assert.Equal((new DateTimeOffset(2026, 3, 1, 8, 0, 0, TimeSpan.Zero), new DateTimeOffset(2026, 4, 1, 8, 0, 0, TimeSpan.Zero)),
            (season.Fields.GetTimestamp("startTime")!.Value.Time, season.Fields.GetTimestamp("endTime")!.Value.Time));
        var best = anna.Await<IReadOnlyList<Document>>(callback =>
            anna.Cloud.Documents.Find(new Query($"{season.Path}/TopItems").OrderBy("value", isDescending: true), callback));
        Assert.Equal(["Anna12", "Bo7"], best.Select(entry => $"{namesById[entry.Id]}{entry.Fields.GetLong("value")}"));
        Assert.Equal("0Bo2", Format(anna.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Test }).GetList("topRanks")));

        AdvanceUntil(clock, anna, () => !anna.Read($"User/{unused.Id}").Exists);
        Assert.True(anna.Read($"User/{shared.Id}").Exists);
        Assert.Equal("Bo", anna.Read($"User/{bo.Id}").Fields.GetString("displayName"));
        clock.UtcNow = clock.UtcNow.AddDays(20);
        AdvanceUntil(clock, anna, () => anna.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players }).GetList("topRanks").Count == 0);
    }
}
