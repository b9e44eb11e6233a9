using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class TownTests : IDisposable
{
    readonly HandClock clock = new() { Date = new(2026, 5, 4, 14, 0, 0, DateTimeKind.Utc) };
    readonly List<string> failures = [];
    readonly CloudHost host;

    public TownTests()
    {
        host = new(new SqliteDatabase(), new() { Neighbours = 400, Region = "SE" }, clock, failures.Add);
        for (var i = 0; i < 30; i++) host.Work();
    }

    public void Dispose()
    {
        host.Dispose();
        Assert.Empty(failures);
    }

    Device Open(string name) => new Device(key => new LocalCloud(host, key)).Named(name);

    void Pass(double minutes)
    {
        for (var i = 0; i < 10; i++)
        {
            clock.Pass(TimeSpan.FromMinutes(minutes / 10));
            host.Work();
        }
    }

    static List<Document> All(Device device, Query query) =>
        [.. device.Get<IReadOnlyList<Document>>(answer => device.Cloud.Documents.Find(query, answer))];

    static List<string> Heard(Device device, string guild) =>
        All(device, new Query("UserChat").Where("channel", guild).OrderBy("createdAt")).Where(message => message.Fields.Text("sender") != device.Id)
            .Select(message => message.Fields.Text("message")).ToList();

    [Fact]
    public void A_new_town_has_full_rankings_and_teams_with_room()
    {
        var anna = Open("Anna");
        var top = anna.Call("getTopRanks", new() { ["leaderboardId"] = Boards.Players }).List("topRanks");
        Assert.Equal(100, top.Count);
        Assert.Equal(25, anna.Call("getTopRanks", new() { ["leaderboardId"] = Boards.Teams }).List("topRanks").Count);
        Assert.True(anna.Call("getTopRanks", new() { ["leaderboardId"] = Boards.Players, ["filterValue"] = "SE" }).List("topRanks").Count >= 15);
        var guilds = All(anna, new("UserGuild"));
        Assert.Equal(50, guilds.Max(guild => guild.Fields.List("members").Count));
        Assert.All(guilds, guild =>
            Assert.All(guild.Fields.List("members").OfType<Fields>(), member =>
            Assert.True(member.Whole("level") >= 21 && member.Text("name").Length > 0)));

        // Somebody from where nobody lives yet finds company there, too.
        anna.Merge($"User/{anna.Id}", new() { ["country"] = "BM" });
        Pass(0.1);
        Assert.Equal(15, anna.Call("getTopRanks", new() { ["leaderboardId"] = Boards.Players, ["filterValue"] = "BM" }).List("topRanks").Count);

        long Levels() => All(anna, new("UserGuild")).Sum(guild => guild.Fields.List("members").OfType<Fields>().Sum(member => member.Whole("level")));
        var before = Levels();
        clock.Pass(TimeSpan.FromDays(10));
        for (var i = 0; i < 40; i++) host.Work();
        Assert.InRange(Levels() - before, 338 * 10, 338 * 20);
    }

    [Fact]
    public void Whoever_takes_the_last_place_in_a_team_that_neighbours_are_moving_into_holds_up_nobody()
    {
        using var folder = new TemporaryFolder();
        CloudHost Open(int neighbours) =>
            new(new SqliteDatabase(folder.File("town.db")), new() { Neighbours = neighbours }, clock, failures.Add);
        using (var early = Open(neighbours: 45))
        {
            for (var i = 0; i < 5; i++) early.Work();
            var player = new Device(key => new LocalCloud(early, key)).Named("Anna");
            player.Call("sendGuildApplication", new() { ["guildId"] = All(player, new("UserGuild"))[0].Id });
        }
        using var late = Open(neighbours: 60);
        for (var i = 0; i < 5; i++) late.Work();
        var eve = new Device(key => new LocalCloud(late, key)).Named("Eve");
        Assert.Equal(60, eve.Call("getTopRanks", new() { ["leaderboardId"] = Boards.Players }).List("topRanks").Count);
        Assert.Equal(50, All(eve, new("UserGuild")).Max(guild => guild.Fields.List("members").Count));
    }

    [Fact]
    public void A_neighbour_at_whom_the_cloud_stumbles_keeps_no_news_from_players()
    {
        using var folder = new TemporaryFolder();
        using var town = new CloudHost(new SqliteDatabase(folder.File("town.db")), new() { Neighbours = 15 }, clock, failures.Add);
        town.Work();
        using (var store = new Store(new SqliteDatabase(folder.File("town.db")), clock))
        {
            store.Begin();
            store.Merge(store.Find(new(Collections.Neighbour))[0].Path, new() { ["level"] = -1000 });
            store.Commit();
        }
        clock.Pass(TimeSpan.FromHours(9));
        var (anna, heard) = (new Device(key => new LocalCloud(town, key)).Named("Anna"), 0);
        using var listening = anna.Cloud.Documents.Listen(new Query(Collections.User).Where("level", 7), people => heard = people.Count);
        anna.Merge($"User/{anna.Id}", new() { ["level"] = 7 });
        anna.Until(() => heard == 1);
        // It is not tried again at once.
        Assert.Single(failures);
        failures.Clear();
    }

    [Fact]
    public void Neighbours_greet_answer_honestly_and_help()
    {
        var anna = Open("Anna");
        var guild = All(anna, new("UserGuild")).Find(guild => guild.Fields.List("members").Count is > 5 and < 50)!.Id;
        anna.Call("sendGuildApplication", new() { ["guildId"] = guild });
        Pass(1);
        Assert.Contains("Anna", Assert.Single(Heard(anna, guild)), StringComparison.Ordinal);

        void Say(string text, string type = "normal") =>
            anna.Add("UserChat", new() { ["channel"] = guild, ["message"] = text, ["typeChat"] = type, ["isPublic"] = type != "normal" });
        Say("Are you a bot?");
        Pass(0.3);
        Assert.Matches("(?i)invented|made up|not a|invention|written|in the game", Heard(anna, guild)[1]);
        Say("asked for coins", "donate_coin");
        Pass(4);
        Assert.Equal(20, Assert.IsType<Fields>(All(anna, new("UserMail"))[0].Fields.List("GiftMails")[0]).Whole("countGift"));

        // A day in the team is a quiet one, and what neighbours ask for can be given.
        var before = Heard(anna, guild).Count;
        for (var i = 0; i < 24; i++) Pass(60);
        Assert.InRange(Heard(anna, guild).Count - before, 1, 30);

        // What they give while the game is closed lies there at the next start.
        var gifts = All(anna, new("UserMail")).Count;
        Say("asked for coins", "donate_coin");
        clock.Pass(TimeSpan.FromHours(10));
        Pass(0.1);
        Assert.True(All(anna, new("UserMail")).Count > gifts);
    }

    [Fact]
    public void Where_enough_players_are_neighbours_step_back()
    {
        var players = Enumerable.Range(0, 10).Select(i => Open($"Player {i}")).ToList();
        var guild = All(players[0], new("UserGuild")).Find(guild => guild.Fields.List("members").Count is > 5 and < 30)!.Id;
        foreach (var player in players) player.Call("sendGuildApplication", new() { ["guildId"] = guild });
        clock.Pass(TimeSpan.FromDays(4));
        for (var i = 0; i < 40; i++) Pass(0.2);
        Assert.Equal(players.Select(player => player.Id).Order(),
            players[0].Read($"UserGuild/{guild}").Fields.List("members").OfType<Fields>().Select(member => member.Text("uid")).Order());
    }

    [Fact]
    public void A_founder_is_greeted_within_minutes_and_the_team_lives_like_any_other()
    {
        // More of them than there are neighbours without a team.
        var founders = Enumerable.Range(0, 16).Select(i => Open($"Founder {i}")).ToList();
        var guilds = founders.Select(founder => founder.Call("createGuild", new() { ["name"] = "Own garden" }).Text("id")).ToList();
        Pass(10);
        foreach (var (founder, guild) in founders.Zip(guilds)) Assert.NotEmpty(Heard(founder, guild));
        for (var i = 0; i < 20; i++) Pass(10);
        foreach (var (founder, guild) in founders.Zip(guilds)) Assert.Equal(6, founder.Read($"UserGuild/{guild}").Fields.List("members").Count);
        // In ten days none falls silent, whoever was refused something meanwhile; what was said lies there for a week.
        for (var i = 0; i < 10 * 48; i++)
        {
            clock.Pass(TimeSpan.FromMinutes(30));
            host.Work();
        }
        foreach (var (founder, guild) in founders.Zip(guilds)) Assert.InRange(Heard(founder, guild).Count, 7, 100);
    }

    [Fact]
    public void A_founder_who_goes_leaves_the_team_to_a_player_and_not_to_a_neighbour()
    {
        var (anna, bo) = (Open("Anna"), Open("Bo"));
        var guild = anna.Call("createGuild", new() { ["name"] = "Own garden" }).Text("id");
        for (var i = 0; i < 20; i++) Pass(10);
        bo.Call("sendGuildApplication", new() { ["guildId"] = guild });
        anna.Call("leaveGuild");
        bo.Call("updateGuildInfo", new() { ["description"] = "Bo's garden" });
    }

    [Fact]
    public void Whoever_founds_and_talks_without_end_keeps_no_neighbour_from_others()
    {
        var (anna, eve) = (Open("Anna"), Open("Eve"));
        string Found(Device player) => player.Call("createGuild", new() { ["name"] = "Own garden" }).Text("id");
        for (var i = 0; i < 200; i++)
        {
            Found(eve);
            eve.Call("leaveGuild");
        }
        var loud = Found(eve);
        for (var i = 0; i < 200; i++) eve.Add("UserChat", new() { ["channel"] = loud, ["message"] = "Who are you?" });
        clock.Pass(TimeSpan.FromMinutes(1));
        var guild = Found(anna);
        Pass(5);
        Assert.NotEmpty(Heard(anna, guild));
    }

    [Fact]
    public void After_a_pause_neighbours_bring_no_stars_of_the_old_month_along()
    {
        clock.Date = new(2026, 6, 2, 20, 0, 0, DateTimeKind.Utc);
        for (var i = 0; i < 40; i++) Pass(1);
        var best = Open("Anna").Call("getTopRanks", new() { ["leaderboardId"] = Boards.Stars }).List("topRanks").OfType<Fields>().ToList();
        // Nobody wins more than three levels a day.
        Assert.InRange(best[0].Whole("value"), 20, 20 * 3 * 2);
    }

    [Fact]
    public void In_a_month_that_is_over_players_find_their_own_place_and_neighbours_only_the_best()
    {
        Device anna = Open("Anna"), eve = Open("Eve");
        foreach (var player in new[] { anna, eve }) player.Call("pushLeaderboardData", new() { ["leaderboardId"] = Boards.Stars, ["value"] = 1 });
        clock.Pass(TimeSpan.FromDays(30));
        for (var i = 0; i < 5; i++) Pass(1);
        var season = All(anna, new Query("LeaderboardHistory").Where("leaderboardId", Boards.Stars)).Single();
        string PathOf(Device player) => $"LeaderboardHistory/{season.Id}/TopItems/{player.Id}";
        var place = anna.Read(PathOf(anna)).Fields.Whole("currentRank");
        Assert.True(place >= 50, $"{place}");
        Assert.Equal(place + 1, eve.Read(PathOf(eve)).Fields.Whole("currentRank"));
        Assert.Equal(52, All(anna, new($"LeaderboardHistory/{season.Id}/TopItems")).Count);
        eve.Call("deleteAccount");
        Assert.False(anna.Read(PathOf(eve)).Exists);
    }

    [Fact]
    public void A_team_hears_no_scene_twice_before_it_has_heard_all_nor_the_last_one_again()
    {
        using var store = new Store(new SqliteDatabase(), clock);
        store.Begin();
        var plan = new DuePlan(store, new(), new() { ["guild"] = "roses" });
        int[] scenes = [0, 1, 2, 3];
        for (var round = 0; round < 20; round++)
        {
            var heard = Enumerable.Range(0, 8).Select(_ => Speech.Choose(plan, "played", scenes)).ToList();
            Assert.Equal(4, heard.Take(4).Distinct().Count());
            Assert.All(heard.Zip(heard.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
            store.Delete(Plans.MemoryOf("roses"));
        }
    }

    [Fact]
    public void Neighbours_make_room_for_many_players_but_not_for_accounts_in_which_nobody_plays()
    {
        // So many can begin behind one address within four hours.
        var crowd = Enumerable.Range(0, 200).Select(_ => Open("Eve")).ToList();
        int PlayTo(int level)
        {
            foreach (var eve in crowd) eve.Call("pushLeaderboardData", new() { ["leaderboardId"] = Boards.Players, ["value"] = level });
            clock.Pass(TimeSpan.FromHours(9));
            for (var i = 0; i < 40; i++) host.Work();
            return All(crowd[0], new("UserGuild")).Count;
        }
        Assert.Equal(25, PlayTo(level: 1));
        clock.Pass(TimeSpan.FromDays(4));
        Assert.Equal(0, PlayTo(level: 2));
    }

    [Fact]
    public void Whoever_invites_a_neighbour_without_end_keeps_none_from_others()
    {
        var (anna, eve) = (Open("Anna"), Open("Eve"));
        string Found(Device player) => player.Call("createGuild", new() { ["name"] = "Own garden" }).Text("id");
        var trap = Found(eve);
        Pass(3);
        var guest = eve.Read($"UserGuild/{trap}").Fields.List("members").OfType<Fields>().Last().Text("uid");
        eve.Call("kickGuildMember", new() { ["memberId"] = guest });
        // As many as four lines may ask for within a minute.
        for (var i = 0; i < 7200; i++) eve.Call("sendGuildInvitation", new() { ["uid"] = guest });
        var guild = Found(anna);
        for (var i = 0; i < 600; i++)
        {
            clock.Pass(TimeSpan.FromSeconds(0.5));
            host.Work();
        }
        Assert.NotEmpty(Heard(anna, guild));
    }

    [Fact]
    public void Teams_that_were_founded_and_left_keep_no_neighbour_from_others()
    {
        var (anna, eve) = (Open("Anna"), Open("Eve"));
        string Found(Device player) => player.Call("createGuild", new() { ["name"] = "Own garden" }).Text("id");
        for (var i = 0; i < 100; i++)
        {
            Found(eve);
            // The first neighbour comes, and the others will.
            Pass(2.5);
            eve.Call("leaveGuild");
        }
        for (var i = 0; i < 24; i++) Pass(60);
        var guild = Found(anna);
        for (var i = 0; i < 20; i++) Pass(10);
        Assert.Equal(6, anna.Read($"UserGuild/{guild}").Fields.List("members").Count);
    }

    [Fact]
    public void Whoever_moves_to_another_country_takes_nobody_along_from_where_a_player_lives()
    {
        var anna = Open("Anna");
        void Move(Device player, string country)
        {
            player.Merge($"User/{player.Id}", new() { ["country"] = country });
            Pass(0.1);
        }
        Move(anna, "BM");
        anna.Call("pushLeaderboardData", new() { ["leaderboardId"] = Boards.Players, ["value"] = 1 });
        foreach (var country in new[] { "AD", "AG", "AI", "AW", "BB" }) Move(Open("Eve"), country);
        Assert.Equal(1 + 15, anna.Call("getTopRanks", new() { ["leaderboardId"] = Boards.Players, ["filterValue"] = "BM" }).List("topRanks").Count);
    }

    [Fact]
    public void Players_who_only_pass_through_a_team_leave_others_their_neighbours()
    {
        var anna = Open("Anna");
        var guild = All(anna, new("UserGuild")).Find(guild => guild.Fields.List("members").Count is > 5 and < 30)!.Id;
        anna.Call("sendGuildApplication", new() { ["guildId"] = guild });
        var guests = Enumerable.Range(0, 9).Select(_ => Open("Eve")).ToList();
        foreach (var eve in guests) eve.Call("sendGuildApplication", new() { ["guildId"] = guild });
        clock.Pass(TimeSpan.FromHours(9));
        for (var i = 0; i < 40; i++) host.Work();
        foreach (var eve in guests) eve.Call("leaveGuild");
        for (var i = 0; i < 48; i++) Pass(60);
        Assert.InRange(anna.Read($"UserGuild/{guild}").Fields.List("members").Count, 6, 50);
    }
}
