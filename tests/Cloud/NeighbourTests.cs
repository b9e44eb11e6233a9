using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Tests the neighbours: simulated players who fill rankings and teams until there are enough real players.</summary>
public sealed class NeighbourTests : IDisposable
{
    readonly ManualClock clock = new() { UtcNow = new(2026, 5, 4, 14, 0, 0, DateTimeKind.Utc) };
    readonly List<string> errors = [];
    readonly CloudHost host;

    public NeighbourTests()
    {
        host = new(new SqliteDatabase(), new() { MaxNeighbours = 400, Region = "SE" }, clock, errors.Add);
        for (var i = 0; i < 30; i++) host.Work();
    }

    public void Dispose()
    {
        host.Dispose();
        Assert.Empty(errors);
    }

    Device Open(string name) => new Device(key => new LocalCloud(host, key)).SignInAs(name);

    void AdvanceMinutes(double minutes)
    {
        for (var i = 0; i < 10; i++)
        {
            clock.Advance(TimeSpan.FromMinutes(minutes / 10));
            host.Work();
        }
    }

    static List<Document> Find(Device device, Query query) =>
        [.. device.Await<IReadOnlyList<Document>>(callback => device.Cloud.Documents.Find(query, callback))];

    static List<string> GetReceivedMessages(Device device, string guildId) =>
        Find(device, new Query("UserChat").Where("channel", guildId).OrderBy("updatedAt"))
            .Where(message => message.Fields.GetString("sender") != device.Id)
            .Select(message => message.Fields.GetString("message")).ToList();

    [Fact]
    public void New_cloud_has_full_rankings_and_teams_of_neighbours_who_gain_levels()
    {
        var anna = Open("Anna");
        var topRanks = anna.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players }).GetList("topRanks");
        Assert.Equal(100, topRanks.Count);
        Assert.Equal(25, anna.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Teams }).GetList("topRanks").Count);
        Assert.True(anna.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players, ["filterValue"] = "SE" })
            .GetList("topRanks").Count >= 15);
        var guilds = Find(anna, new("UserGuild"));
        Assert.Equal(50, guilds.Max(guild => guild.Fields.GetList("members").Count));
        Assert.All(guilds, guild =>
            Assert.All(guild.Fields.GetList("members").OfType<Fields>(), member =>
            Assert.True(member.GetLong("level") >= 21 && member.GetString("name").Length > 0)));

        // Neighbours follow a player to a country in which nobody else lives.
        anna.Merge($"User/{anna.Id}", new() { ["country"] = "BM" });
        AdvanceMinutes(0.1);
        Assert.Equal(15, anna.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players, ["filterValue"] = "BM" })
            .GetList("topRanks").Count);

        long GetTotalLevel() => Find(anna, new("UserGuild"))
            .Sum(guild => guild.Fields.GetList("members").OfType<Fields>().Sum(member => member.GetLong("level")));
        var previousTotalLevel = GetTotalLevel();
        clock.Advance(TimeSpan.FromDays(10));
        for (var i = 0; i < 40; i++) host.Work();
        Assert.InRange(GetTotalLevel() - previousTotalLevel, 338 * 10, 338 * 20);
    }

    [Fact]
    public void Neighbours_still_have_different_levels_after_a_year()
    {
        for (var batch = 0; batch < 6 * 40; batch++)
        {
            if (batch % 40 == 0) clock.Advance(TimeSpan.FromDays(60));
            host.Work();
        }
        var topRanks = Open("Anna").Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players }).GetList("topRanks").OfType<Fields>();
        Assert.InRange(topRanks.Select(entry => entry.GetLong("value")).Distinct().Count(), 40, 100);
    }

    [Fact]
    public void Neighbours_are_created_even_if_a_player_has_taken_a_place_in_their_team()
    {
        using var folder = new TemporaryFolder();
        CloudHost Open(int neighbourCount) =>
            new(new SqliteDatabase(folder.GetPath("town.db")), new() { MaxNeighbours = neighbourCount }, clock, errors.Add);
        using (var firstHost = Open(neighbourCount: 45))
        {
            for (var i = 0; i < 5; i++) firstHost.Work();
            var player = new Device(key => new LocalCloud(firstHost, key)).SignInAs("Anna");
            player.Call("sendGuildApplication", new() { ["guildId"] = Find(player, new("UserGuild"))[0].Id });
        }
        using var secondHost = Open(neighbourCount: 60);
        for (var i = 0; i < 5; i++) secondHost.Work();
        var eve = new Device(key => new LocalCloud(secondHost, key)).SignInAs("Eve");
        Assert.Equal(60, eve.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players }).GetList("topRanks").Count);
        Assert.Equal(50, Find(eve, new("UserGuild")).Max(guild => guild.Fields.GetList("members").Count));
    }

    [Fact]
    public void Failing_neighbour_does_not_stop_subscriptions()
    {
        using var folder = new TemporaryFolder();
        using var cloudHost = new CloudHost(new SqliteDatabase(folder.GetPath("town.db")), new() { MaxNeighbours = 15 }, clock, errors.Add);
        cloudHost.Work();
        using (var store = new Store(new SqliteDatabase(folder.GetPath("town.db")), clock))
        {
            store.Begin();
            store.Merge(store.Find(new(Collections.Neighbour))[0].Path, new() { ["level"] = -1000 });
            store.Commit();
        }
        clock.Advance(TimeSpan.FromHours(9));
        var (anna, userCount) = (new Device(key => new LocalCloud(cloudHost, key)).SignInAs("Anna"), 0);
        using var subscription = anna.Cloud.Documents.Subscribe(new Query(Collections.User).Where("level", 7), people => userCount = people.Count);
        anna.Merge($"User/{anna.Id}", new() { ["level"] = 7 });
        anna.WaitUntil(() => userCount == 1);
        // The neighbour's failed update is logged only once.
        Assert.Single(errors);
        errors.Clear();
    }

    [Fact]
    public void Neighbours_greet_new_members_admit_being_simulated_and_give_gifts()
    {
        var anna = Open("Anna");
        var guildId = Find(anna, new("UserGuild")).Find(guild => guild.Fields.GetList("members").Count is > 5 and < 50)!.Id;
        anna.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        AdvanceMinutes(1);
        Assert.Contains("Anna", Assert.Single(GetReceivedMessages(anna, guildId)), StringComparison.Ordinal);

        void SendMessage(string text, string type = "normal") =>
            anna.Add("UserChat", new() { ["channel"] = guildId, ["message"] = text, ["typeChat"] = type, ["isPublic"] = type != "normal" });
        SendMessage("Are you a bot?");
        AdvanceMinutes(0.3);
        Assert.Matches("(?i)invented|made up|not a|invention|written|in the game", GetReceivedMessages(anna, guildId)[1]);
        SendMessage("asked for coins", "donate_coin");
        AdvanceMinutes(4);
        Assert.Equal(20, Assert.IsType<Fields>(Find(anna, new("UserMail"))[0].Fields.GetList("GiftMails")[0]).GetLong("countGift"));

        // Neighbours write now and then, but do not flood the chat.
        var previousMessageCount = GetReceivedMessages(anna, guildId).Count;
        for (var i = 0; i < 24; i++) AdvanceMinutes(60);
        Assert.InRange(GetReceivedMessages(anna, guildId).Count - previousMessageCount, 1, 30);

        // Gifts that became due while the cloud was off arrive as soon as it runs again, even if the request has expired.
        var previousGiftCount = Find(anna, new("UserMail")).Count;
        SendMessage("asked for coins", "donate_coin");
        clock.Advance(TimeSpan.FromHours(25));
        AdvanceMinutes(0.1);
        Assert.True(Find(anna, new("UserMail")).Count > previousGiftCount);
    }

    [Fact]
    public void Neighbours_reply_to_every_emergency_and_are_otherwise_silent_for_an_hour()
    {
        Device anna = Open("Anna"), bo = Open("Bo");
        var guildId = Find(anna, new("UserGuild")).Find(guild => guild.Fields.GetList("members").Count is > 5 and < 30)!.Id;
        foreach (var player in new[] { anna, bo }) player.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        AdvanceMinutes(2);
        int CountReplies(Device player, string message)
        {
            var previousCount = GetReceivedMessages(player, guildId).Count;
            player.Add("UserChat", new() { ["channel"] = guildId, ["message"] = message });
            AdvanceMinutes(1);
            return GetReceivedMessages(player, guildId).Count - previousCount;
        }
        Assert.Equal([1, 0, 1],
            [CountReplies(anna, "I want to die"), CountReplies(bo, "Are you a bot?"), CountReplies(bo, "I want to die")]);
        // The clock was ahead.
        clock.UtcNow -= TimeSpan.FromDays(30);
        Assert.Equal(1, CountReplies(bo, "Are you a bot?"));
    }

    [Theory]
    [InlineData("Nice to see you here!", "answer-hello")]
    [InlineData("Hello everybody, see you later", "answer-hello")]
    [InlineData("Morning all", "answer-hello")]
    [InlineData("Merry Christmas, everybody!", "answer-hello")]
    [InlineData("See you!", "answer-bye")]
    [InlineData("I'm tired, night :)", "answer-bye")]
    [InlineData("See you in the morning", "answer-bye")]
    [InlineData("I'll see you both at the pond", "answer-other")]
    [InlineData("The night music is lovely", "answer-other")]
    [InlineData("Later there were two snails", "answer-other")]
    [InlineData(":)", "answer-emoji")]
    [InlineData("Is anyone here?", "answer-hello")]
    [InlineData("Can someone send me coins?", "answer-coins")]
    [InlineData("Thanks for the coins", "answer-thanks")]
    [InlineData("My dog died yesterday", "answer-sad")]
    [InlineData("My phone died", "answer-other")]
    [InlineData("I lost my mum last week", "answer-sad")]
    [InlineData("My uncle's dog is dying", "answer-sad")]
    [InlineData("I lost my streak", "answer-stuck")]
    [InlineData("I don't want to live anymore", "answer-danger")]
    [InlineData("My dad hits me", "answer-danger")]
    [InlineData("I'll kms if I lose this too", "answer-danger")]
    [InlineData("I ran 10 kms today", "answer-other")]
    [InlineData("My wife left me yesterday", "answer-sad")]
    [InlineData("My gran left me some cake", "answer-other")]
    [InlineData("Happy to help!", "answer-fine")]
    [InlineData("what is the magnet for", "answer-question")]
    [InlineData("how to leave the team", "answer-question")]
    [InlineData("how do i win this level", "answer-help")]
    [InlineData("What a lovely day", "answer-other")]
    [InlineData("What luck!", "answer-other")]
    [InlineData("I'm still awake", "answer-other")]
    [InlineData("Where is everyone from?", "answer-who")]
    [InlineData("Which level are you on?", "answer-level")]
    [InlineData("I almost made it", "answer-stuck")]
    public void Neighbours_recognize_the_topic_of_a_message(string message, string situation) =>
        Assert.Equal(situation, TextClassifier.GetSituation(message));

    [Theory]
    [InlineData("Anna Miller", "Anna")]
    [InlineData("The Boss", "The Boss")]
    [InlineData("SunflowerGirl", "SunflowerGirl")]
    public void Neighbours_address_a_player_by_a_complete_name(string name, string expected) =>
        Assert.Equal(expected, TextSanitizer.GetShortName(new() { ["displayName"] = name }));

    [Fact]
    public void Neighbours_leave_a_team_with_enough_players()
    {
        var players = Enumerable.Range(0, 10).Select(i => Open($"Player {i}")).ToList();
        var guildId = Find(players[0], new("UserGuild")).Find(guild => guild.Fields.GetList("members").Count is > 5 and < 30)!.Id;
        foreach (var player in players) player.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        clock.Advance(TimeSpan.FromDays(4));
        for (var i = 0; i < 40; i++) AdvanceMinutes(0.2);
        Assert.Equal(players.Select(player => player.Id).Order(),
            players[0].Read($"UserGuild/{guildId}").Fields.GetList("members").OfType<Fields>().Select(member => member.GetString("uid")).Order());
    }

    [Fact]
    public void Neighbours_join_a_new_team_and_keep_chatting()
    {
        // The neighbours without a team are not enough for all founders.
        var founders = Enumerable.Range(0, 16).Select(i => Open($"Founder {i}")).ToList();
        var guildIds = founders.Select(founder => founder.Call("createGuild", new() { ["name"] = "Own garden" }).GetString("id")).ToList();
        AdvanceMinutes(10);
        foreach (var (founder, id) in founders.Zip(guildIds)) Assert.NotEmpty(GetReceivedMessages(founder, id));
        for (var i = 0; i < 20; i++) AdvanceMinutes(10);
        foreach (var (founder, id) in founders.Zip(guildIds))
        {
            Assert.Equal(6, founder.Read($"UserGuild/{id}").Fields.GetList("members").Count);
            Assert.True(GetReceivedMessages(founder, id).Count(message => message.EndsWith(" joined the team", StringComparison.Ordinal)) >= 5);
        }
        // In the next ten days, neighbours keep writing in each chat, but do not flood it.
        for (var i = 0; i < 10 * 48; i++)
        {
            clock.Advance(TimeSpan.FromMinutes(30));
            host.Work();
        }
        foreach (var (founder, id) in founders.Zip(guildIds)) Assert.InRange(GetReceivedMessages(founder, id).Count, 7, 99);
    }

    [Fact]
    public void Player_rather_than_a_neighbour_replaces_a_leaving_admin()
    {
        var (anna, bo) = (Open("Anna"), Open("Bo"));
        var guildId = anna.Call("createGuild", new() { ["name"] = "Own garden" }).GetString("id");
        for (var i = 0; i < 20; i++) AdvanceMinutes(10);
        bo.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        anna.Call("leaveGuild");
        bo.Call("updateGuildInfo", new() { ["description"] = "Bo's garden" });
    }

    [Fact]
    public void Flood_of_teams_and_messages_does_not_delay_the_neighbours_of_others()
    {
        var (anna, eve) = (Open("Anna"), Open("Eve"));
        string CreateTeam(Device player) => player.Call("createGuild", new() { ["name"] = "Own garden" }).GetString("id");
        for (var i = 0; i < 200; i++)
        {
            CreateTeam(eve);
            eve.Call("leaveGuild");
        }
        var floodedTeamId = CreateTeam(eve);
        for (var i = 0; i < 200; i++) eve.Add("UserChat", new() { ["channel"] = floodedTeamId, ["message"] = "Who are you?" });
        clock.Advance(TimeSpan.FromMinutes(1));
        var guildId = CreateTeam(anna);
        AdvanceMinutes(5);
        Assert.NotEmpty(GetReceivedMessages(anna, guildId));
    }

    [Fact]
    public void Neighbours_rank_only_with_the_stars_of_the_current_month()
    {
        clock.UtcNow = new(2026, 6, 2, 20, 0, 0, DateTimeKind.Utc);
        for (var i = 0; i < 40; i++) AdvanceMinutes(1);
        var best = Open("Anna").Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Stars }).GetList("topRanks").OfType<Fields>().ToList();
        // The month is less than two days old. Neighbours win about three levels per day at most, with up to 20 stars each.
        Assert.InRange(best[0].GetLong("value"), 20, 20 * 3 * 2);
    }

    [Fact]
    public void Closed_season_keeps_low_ranked_players_but_only_the_best_neighbours()
    {
        Device anna = Open("Anna"), eve = Open("Eve");
        foreach (var player in new[] { anna, eve })
            player.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Stars, ["value"] = 1 });
        clock.Advance(TimeSpan.FromDays(30));
        for (var i = 0; i < 5; i++) AdvanceMinutes(1);
        var season = Find(anna, new Query("LeaderboardHistory").Where("leaderboardId", Leaderboards.Stars)).Single();
        string GetPath(Device player) => $"LeaderboardHistory/{season.Id}/TopItems/{player.Id}";
        var rank = anna.Read(GetPath(anna)).Fields.GetLong("currentRank");
        Assert.True(rank >= 50, $"{rank}");
        Assert.Equal(rank + 1, eve.Read(GetPath(eve)).Fields.GetLong("currentRank"));
        Assert.Equal(52, Find(anna, new($"LeaderboardHistory/{season.Id}/TopItems")).Count);
        eve.Call("deleteAccount");
        Assert.False(anna.Read(GetPath(eve)).Exists);
    }

    [Fact]
    public void Scripted_conversations_repeat_only_after_all_were_played()
    {
        using var store = new Store(new SqliteDatabase(), clock);
        store.Begin();
        var action = new ScheduledAction(store, new(), new() { ["guild"] = "roses" });
        int[] conversations = [0, 1, 2, 3];
        for (var round = 0; round < 20; round++)
        {
            var chosenConversations = Enumerable.Range(0, 8).Select(_ => Speech.ChooseLeastRecent(action, "played", conversations)).ToList();
            Assert.Equal(4, chosenConversations.Take(4).Distinct().Count());
            Assert.All(chosenConversations.Zip(chosenConversations.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
            store.Delete(NeighbourSchedule.GetChatStatePath("roses"));
        }
    }

    [Fact]
    public void Only_many_active_players_replace_the_neighbours()
    {
        // Enough players to replace the neighbours, but one person could create them within four hours.
        var players = Enumerable.Range(0, 200).Select(_ => Open("Eve")).ToList();
        int PlayAndCountTeams(int level)
        {
            foreach (var eve in players) eve.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = level });
            clock.Advance(TimeSpan.FromHours(9));
            for (var i = 0; i < 40; i++) host.Work();
            return Find(players[0], new("UserGuild")).Count;
        }
        // Players who have played for only a day do not replace the neighbours.
        Assert.Equal([25, 25], new[] { 1, 2 }.Select(PlayAndCountTeams));
        clock.Advance(TimeSpan.FromDays(4));
        Assert.Equal(0, PlayAndCountTeams(level: 2));
        // Neighbours return when fewer than 100 regular players are left.
        foreach (var (remainingPlayerCount, expectedTeamCount) in new[] { (120, 0), (80, 25) })
        {
            players.RemoveRange(remainingPlayerCount, players.Count - remainingPlayerCount);
            for (var round = 0; round < 10; round++) PlayAndCountTeams(level: 2);
            Assert.Equal(expectedTeamCount, PlayAndCountTeams(level: 2));
        }
    }

    [Fact]
    public void Neighbours_return_to_a_cloud_that_they_left_under_an_earlier_version()
    {
        using var folder = new TemporaryFolder();
        using var cloudHost = new CloudHost(new SqliteDatabase(folder.GetPath("town.db")), new() { MaxNeighbours = 60 }, clock, errors.Add);
        cloudHost.Open();
        using (var store = new Store(new SqliteDatabase(folder.GetPath("town.db")), clock))
        {
            store.Begin();
            store.Write(new(Collections.HostState, "town"), new() { ["people"] = 60L });
            store.Commit();
        }
        var anna = new Device(key => new LocalCloud(cloudHost, key)).SignInAs("Anna");
        for (var i = 0; i < 5; i++)
        {
            clock.Advance(TimeSpan.FromHours(9));
            for (var j = 0; j < 10; j++) cloudHost.Work();
        }
        Assert.Equal(60, anna.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players }).GetList("topRanks").Count);
    }

    [Fact]
    public void Flood_of_invitations_does_not_delay_the_neighbours_of_others()
    {
        var (anna, eve) = (Open("Anna"), Open("Eve"));
        string CreateTeam(Device player) => player.Call("createGuild", new() { ["name"] = "Own garden" }).GetString("id");
        var floodingTeamId = CreateTeam(eve);
        AdvanceMinutes(3);
        var neighbourId = eve.Read($"UserGuild/{floodingTeamId}").Fields.GetList("members").OfType<Fields>().Last().GetString("uid");
        eve.Call("kickGuildMember", new() { ["memberId"] = neighbourId });
        // Four connections can send this many invitations in a minute.
        for (var i = 0; i < 7200; i++) eve.Call("sendGuildInvitation", new() { ["uid"] = neighbourId });
        var guildId = CreateTeam(anna);
        for (var i = 0; i < 600; i++)
        {
            clock.Advance(TimeSpan.FromSeconds(0.5));
            host.Work();
        }
        Assert.NotEmpty(GetReceivedMessages(anna, guildId));
    }

    [Fact]
    public void Abandoned_teams_release_their_neighbours()
    {
        var (anna, eve) = (Open("Anna"), Open("Eve"));
        string CreateTeam(Device player) => player.Call("createGuild", new() { ["name"] = "Own garden" }).GetString("id");
        for (var i = 0; i < 100; i++)
        {
            CreateTeam(eve);
            // During this time, the first neighbour joins and the others are scheduled to follow.
            AdvanceMinutes(2.5);
            eve.Call("leaveGuild");
        }
        for (var i = 0; i < 24; i++) AdvanceMinutes(60);
        var guildId = CreateTeam(anna);
        for (var i = 0; i < 20; i++) AdvanceMinutes(10);
        Assert.Equal(6, anna.Read($"UserGuild/{guildId}").Fields.GetList("members").Count);
    }

    [Fact]
    public void Neighbours_not_needed_in_their_country_move_first()
    {
        var anna = Open("Anna");
        void Move(Device player, string country)
        {
            player.Merge($"User/{player.Id}", new() { ["country"] = country });
            AdvanceMinutes(0.1);
        }
        Move(anna, "BM");
        anna.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = 1 });
        foreach (var country in new[] { "AD", "AG", "AI", "AW", "BB" }) Move(Open("Eve"), country);
        Assert.Equal(1 + 15, anna.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players, ["filterValue"] = "BM" })
            .GetList("topRanks").Count);
    }

    [Fact]
    public void Short_visits_do_not_make_neighbours_leave_a_team()
    {
        var anna = Open("Anna");
        var guildId = Find(anna, new("UserGuild")).Find(guild => guild.Fields.GetList("members").Count is > 5 and < 30)!.Id;
        anna.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        var guests = Enumerable.Range(0, 9).Select(_ => Open("Eve")).ToList();
        foreach (var eve in guests) eve.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        clock.Advance(TimeSpan.FromHours(9));
        for (var i = 0; i < 40; i++) host.Work();
        foreach (var eve in guests) eve.Call("leaveGuild");
        for (var i = 0; i < 48; i++) AdvanceMinutes(60);
        Assert.InRange(anna.Read($"UserGuild/{guildId}").Fields.GetList("members").Count, 6, 50);
    }
}
