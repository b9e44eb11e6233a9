using System.Collections.Concurrent;
using System.Security.Cryptography;
using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>What a client that speaks for itself has tried to get at what belongs to others.</summary>
public class OpenDoorTests : CloudTest
{
    readonly HandClock clock = new();

    protected override TimeProvider Time => clock;

    [Fact]
    public void No_made_up_path_leads_to_what_belongs_to_others()
    {
        var (anna, eve) = (Open().Named("Anna"), Open().Named("Eve"));
        var guild = anna.Call("createGuild", new() { ["name"] = "The Team", ["isPublic"] = false }).Text("id");
        var line = anna.Add("UserChat", new() { ["channel"] = guild, ["message"] = "Between us" });
        var old = new Fields { ["uid"] = eve.Id, ["message"] = "Hello", ["ttl"] = new Stamp(1, 0) };
        Action[] attempts =
        [
            () => eve.Merge($"User/x/UserMail/{anna.Id}", old),
            () => eve.Merge($"UserMail/{anna.Id}/UserMail/{anna.Id}", old),
            () => eve.Add("User/x/UserMail", old),
            () => eve.Add("", old),
            () => eve.Read($"UserChat/x/UserGuild/{guild}"),
            () => eve.Read($"UserChat/{line}"),
            () => eve.Find(new($"User/{anna.Id}/UserMail")),
            () => eve.Find(new("TopItems")),
            () => eve.Call("getRank", new() { ["leaderboardId"] = "../Players", ["uid"] = anna.Id }),
            // Ids that go on behind a slash.
            () => eve.Add("UserMail", new() { ["uid"] = $"{anna.Id}/x", ["message"] = "Hello" }),
            () => eve.Add("UserMail", new()
            {
                ["uid"] = anna.Id, ["ask"] = $"../UserChat/{line}", ["GiftMails"] = new List<object?> { new Fields { ["nameGift"] = "coin" } },
            }),
            () => eve.Call("sendGuildApplication", new() { ["guildId"] = $"{guild}/x" }),
            () => eve.Call("replyGuildInvitation", new() { ["guildId"] = $"x/{guild}", ["isAccept"] = true }),
            () => eve.Call("sendGuildInvitation", new() { ["uid"] = $"x/User/{anna.Id}" }),
        ];
        for (var i = 0; i < attempts.Length; i++)
            if (Record.Exception(attempts[i]) is not Refusal) Assert.Fail($"Attempt {i} was not refused");

        // The cloud throws away what has had its time.
        clock.Pass(TimeSpan.FromMinutes(5));
        eve.Read($"User/{eve.Id}");
        Assert.Equal("Anna", eve.Read($"User/{anna.Id}").Fields.Text("displayName"));
        Assert.Equal([line], anna.Find(new Query("UserChat").Where("channel", guild)));
    }

    [Fact]
    public void A_saved_garden_is_for_its_owner_and_for_who_knows_a_way_into_the_account()
    {
        var (anna, eve, phone) = (Open().Named("Anna"), Open().Named("Eve"), Open().Named("Phone"));
        var path = $"User/{anna.Id}";
        anna.Merge(path, new() { ["gameData"] = new Fields { ["level"] = 300, ["coin"] = 5 } });
        anna.Merge(path, new() { ["gameData"] = new Fields { ["level"] = 301 }, ["portrait"] = "3" });
        static string Garden(Fields user) => $"{user.Map("gameData")?.Whole("level")} {user.Map("gameData")?.Whole("coin")}";
        Assert.Equal("301 5", Garden(anna.Read(path).Fields));
        Assert.Equal("301 5",
            Garden(anna.Get<Document>(answer => anna.Cloud.Documents.Transact(path, _ => new() { ["portrait"] = "4" }, answer)).Fields));

        var told = new List<Document>();
        eve.Cloud.Documents.Listen(new("User"), told.AddRange);
        eve.Until(() => told.Count > 0);
        var found = eve.Get<IReadOnlyList<Document>>(answer => eve.Cloud.Documents.Find(new("User"), answer));
        Assert.All([eve.Read(path), .. told, .. found], user => Assert.False(user.Fields.ContainsKey("gameData")));
        foreach (var field in new[] { "gameData", "gameData.level" })
        {
            Assert.Throws<Refusal>(() => eve.Find(new Query("User").OrderBy(field)));
            Assert.Throws<Refusal>(() => eve.Find(new Query("User").Where(field, Comparison.Greater, 300)));
        }

        // Whoever is about to enter the account sees first what they will find there.
        Assert.Equal(anna.Id, phone.Call("findDeviceCode", new() { ["code"] = anna.Call("createDeviceCode").Text("code") }).Text("uid"));
        Assert.Equal("301 5", Garden(phone.Read(path).Fields));
        clock.Pass(TimeSpan.FromMinutes(11));
        Assert.Equal(" ", Garden(phone.Read(path).Fields));

        anna.Merge(path, new() { ["gameData"] = Marker.Delete });
        Assert.Equal(" ", Garden(anna.Read(path).Fields));
    }

    [Fact]
    public void A_key_of_an_unknown_kind_or_with_a_burden_proves_nothing_and_keeps_nobody_waiting()
    {
        var anna = Open().Named("Anna");
        var told = new ConcurrentQueue<Fields>();
        using var line = Connect(told.Enqueue);
        bool Hears(string what) => anna.Read($"User/{anna.Id}").Exists && told.Any(message => message.ContainsKey(what));
        anna.Until(() => Hears("challenge"));
        var signature = anna.Key.Sign(told.First().Text("challenge"));
        void Greet(byte[] key) =>
            line.Send(new() { ["do"] = "greet", ["number"] = 1, ["key"] = Convert.ToBase64String(key), ["signature"] = signature });
        var key = Convert.FromBase64String(anna.Key.Public);
        // The last number of its kind is one that no curve has.
        Greet([.. key[..22], 0x7F, .. key[23..]]);
        Greet([.. key, .. new byte[200_000]]);
        line.Send(new() { ["do"] = "listen", ["listener"] = 2, ["query"] = new Fields { ["after"] = new Fields { ["path"] = "?" } } });
        anna.Until(() => Hears("answer") && told.Count > 2);
        Assert.All(told.Skip(1), answer => Assert.Equal("This device is not who it says", answer.Text("error")));
    }

    [Fact]
    public void Nothing_is_written_that_others_could_not_be_told()
    {
        var (anna, eve) = (Open().Named("Anna"), Open().Named("Eve"));
        var guild = anna.Call("createGuild", new() { ["name"] = "The Team" }).Text("id");
        eve.Call("sendGuildApplication", new() { ["guildId"] = guild });
        var heard = 0;
        anna.Cloud.Documents.Listen(new Query("UserChat").Where("channel", guild), messages => heard = messages.Count);
        object? deep = "x";
        for (var i = 0; i < 90; i++) deep = new List<object?> { deep };
        foreach (var burden in new[] { deep, new string('x', 5000) })
        {
            Assert.Throws<Refusal>(() => eve.Add("UserChat", new() { ["channel"] = guild, ["message"] = "Hello", ["more"] = burden }));
            Assert.Throws<Refusal>(() => eve.Add("UserMail", new() { ["uid"] = anna.Id, ["message"] = "Hello", ["more"] = burden }));
            Assert.Throws<Refusal>(() => eve.Call("updateGuildSharedData", new() { ["more"] = burden }));
        }
        var id = eve.Add("UserChat", new() { ["channel"] = guild, ["message"] = $"Hello{new string('\n', 900)}\u202Ethere" });
        anna.Until(() => heard == 1);
        Assert.Equal($"Hello{new string(' ', 900)}there", anna.Read($"UserChat/{id}").Fields.Text("message"));
    }

    [Fact]
    public void A_new_account_is_no_way_around_the_pause_between_asks()
    {
        var (anna, eve) = (Open().Named("Anna"), Open().Named("Eve"));
        var guild = anna.Call("createGuild", new() { ["name"] = "The Team" }).Text("id");
        void Ask()
        {
            eve.Call("sendGuildApplication", new() { ["guildId"] = guild });
            eve.Add("UserChat", new() { ["channel"] = guild, ["typeChat"] = "donate_coin", ["isPublic"] = true });
        }
        Ask();
        eve.Call("deleteAccount");
        eve.Named("Eve again");
        Assert.Throws<Refusal>(Ask);
        clock.Pass(TimeSpan.FromDays(1));
        Ask();
    }

    [Fact]
    public void An_account_that_nobody_uses_goes()
    {
        var (anna, eve) = (Open().Named("Anna"), Open());
        eve.SignIn("eve");
        eve.Call("createDeviceCode");
        clock.Pass(TimeSpan.FromDays(1.1));
        anna.Until(() => Record.Exception(() => eve.Call("createDeviceCode")) is Refusal);
        anna.Call("createDeviceCode");
    }

    [Fact]
    public void A_gift_lies_before_whatever_strangers_write()
    {
        var (anna, bo) = (Open().Named("Anna"), Open().Named("Bo"));
        var guild = anna.Call("createGuild", new() { ["name"] = "The Team" }).Text("id");
        bo.Call("sendGuildApplication", new() { ["guildId"] = guild });
        var ask = anna.Add("UserChat", new() { ["channel"] = guild, ["typeChat"] = "donate_coin", ["isPublic"] = true });
        foreach (var stranger in Enumerable.Range(1, 4).Select(i => Open().Named($"Stranger {i}")))
        {
            Assert.Throws<Refusal>(() => stranger.Merge("UserMail/-0", new() { ["uid"] = anna.Id, ["message"] = "Hello" }));
            for (var i = 0; i < 3; i++) stranger.Add("UserMail", new() { ["uid"] = anna.Id, ["message"] = "Hello" });
            Assert.Throws<Refusal>(() => stranger.Add("UserMail", new() { ["uid"] = anna.Id, ["message"] = "Hello" }));
        }
        var gift = bo.Add("UserMail", new()
        {
            ["uid"] = anna.Id, ["ask"] = ask, ["GiftMails"] = new List<object?> { new Fields { ["nameGift"] = "coin" } },
        });
        Assert.Equal(gift, anna.Find(new Query("UserMail").Where("uid", anna.Id) with { Limit = 10 })[0]);
    }

    [Fact]
    public void Rankings_believe_what_play_can_reach_and_nothing_else()
    {
        var anna = Open().Named("Anna");
        long Push(Device who, long value, string board = Boards.Players) =>
            who.Call("pushLeaderboardData", new() { ["leaderboardId"] = board, ["value"] = value }).Whole("value");
        // A garden that was taken over, one of years on a new cloud, and months without a network.
        Assert.Equal([21, 400, 2000], new[] { 21, 400, 2300 }.Select(level => Push(anna, level)));
        clock.Pass(TimeSpan.FromDays(2.1));
        Assert.Equal(2300, Push(anna, 2300));
        clock.Pass(TimeSpan.FromDays(60));
        Assert.Equal((9000, 400_000), (Push(anna, 9000), Push(anna, 400_000, Boards.Stars)));

        var eve = Open().Named("Eve");
        Assert.Equal(2000, Push(eve, int.MaxValue));
        // In a month that began long before the account did.
        Assert.Throws<Refusal>(() => Push(eve, 80_000, Boards.Stars));
        Push(eve, 70_000, Boards.Stars);
        Assert.Throws<Refusal>(() => Push(eve, 10_000, Boards.Stars));
        clock.Pass(TimeSpan.FromDays(1.1));
        Assert.Equal(80_000, Push(eve, 10_000, Boards.Stars));

        var guild = anna.Call("createGuild", new() { ["name"] = "The Team" }).Text("id");
        eve.Call("sendGuildApplication", new() { ["guildId"] = guild });
        // The team's place follows what each member tells of themselves.
        Assert.All([int.MaxValue, 0], value => Assert.Equal(9000 + 2000, Push(eve, value, Boards.Teams)));
        eve.Call("updateGuildMemberInfo", new() { ["level"] = int.MaxValue });
        var team = Assert.IsType<Fields>(Assert.Single(eve.Call("getTopRanks", new() { ["leaderboardId"] = Boards.Teams }).List("topRanks")));
        Assert.Equal(9000 + 2240, team.Whole("value"));

        // Once the clock has been corrected.
        clock.Date -= TimeSpan.FromDays(30);
        Assert.Equal(21, Push(Open().Named("Bo"), 21));
    }

    [Fact]
    public void Who_was_let_into_an_account_is_out_once_it_is_deleted_though_it_comes_back()
    {
        var (anna, eve) = (Open().Named("Anna"), Open().Named("Eve"));
        var (id, heard) = (anna.Id, 0);
        eve.Get<CloudUser>(answer => eve.Cloud.Accounts.SignIn(anna.Call("createDeviceCode").Text("code"), answer));
        eve.Cloud.Documents.Listen(new("UserMail"), mails => heard += mails.Count);
        Assert.Equal(id, eve.Id);

        anna.Call("deleteAccount");
        anna.Named("Anna");
        anna.Merge($"User/{id}", new() { ["gameData"] = new Fields { ["level"] = 3 } });
        Assert.Equal(id, anna.Id);
        anna.Add("UserMail", new() { ["uid"] = id, ["message"] = "To myself" });
        Assert.Throws<Refusal>(() => eve.Read($"User/{id}"));
        Assert.Throws<Refusal>(() => eve.Call("deleteAccount"));
        Assert.Equal(0, heard);
    }

    [Fact]
    public void Nobody_has_a_name_in_rankings_and_teams_that_players_may_not_have()
    {
        var eve = Open();
        eve.SignIn("eve");
        Assert.Throws<Refusal>(() => eve.Merge($"User/{eve.Id}", new() { ["displayName"] = "\u0410d\u200Dm\u0131n" }));
        eve.Call("pushLeaderboardData", new() { ["leaderboardId"] = Boards.Players, ["value"] = 3, ["displayName"] = "Admin" });
        var entry = (Fields)Assert.Single(eve.Call("getTopRanks", new() { ["leaderboardId"] = Boards.Players }).List("topRanks"))!;
        Assert.Equal("", entry.Text("displayName"));
        var guild = eve.Call("createGuild", new() { ["name"] = "The Team" }).Text("id");
        eve.Call("updateGuildMemberInfo", new() { ["name"] = "Admin" });
        Assert.Equal("", ((Fields)eve.Read($"UserGuild/{guild}").Fields.List("members")[0]!).Text("name"));
    }

    [Fact]
    public void An_account_does_not_grow_with_each_device_and_person()
    {
        var anna = Open().Named("Anna");
        bool Knows(Device device) => device.Call("generateAccessToken", new() { ["uid"] = anna.Id }).Count > 0;
        List<Device> devices = [anna];
        for (var i = 0; i < 50; i++)
        {
            // Whoever has come last lets the next one in.
            var code = devices[^1].Call("createDeviceCode").Text("code");
            devices.Add(Open().Named("Device"));
            devices[^1].Get<CloudUser>(answer => devices[^1].Cloud.Accounts.SignIn(code, answer));
        }
        Assert.Equal((false, true, true), (Knows(anna), Knows(devices[1]), Knows(devices[^1])));

        CloudUser Link(string provider)
        {
            using var person = new DeviceKey();
            return devices[^1].Get<CloudUser>(answer => devices[^1].Cloud.Accounts.Link(new(provider, person.Secret), answer));
        }
        for (var i = 0; i < 10; i++) Link($"provider {i}");
        Assert.Throws<Refusal>(() => Link("one more"));
    }

    [Fact]
    public void Nobody_keeps_the_cloud_busy_with_a_question_of_many_pages()
    {
        var (eve, heard) = (Open().Named("Eve"), new List<int>());
        foreach (var length in new[] { 3000, 3 })
            eve.Cloud.Documents.Listen(new Query("User").Where("displayName", new string('x', length)), _ => heard.Add(length));
        eve.Until(() => heard.Contains(3));
        Assert.Equal([3], heard);
        Assert.Throws<Refusal>(() => eve.Find(new Query("User").Where("displayName", new string('x', 3000))));
    }

    [Fact]
    public void Who_has_been_head_hears_no_more_who_applies()
    {
        var (anna, bo, eve) = (Open().Named("Anna"), Open().Named("Bo"), Open().Named("Eve"));
        var guild = eve.Call("createGuild", new() { ["name"] = "The Team", ["isPublic"] = false }).Text("id");
        var heard = new Dictionary<Device, int>();
        void Apply(Device who) => who.Call("sendGuildApplication", new() { ["guildId"] = guild });
        Apply(bo);
        eve.Call("replyGuildApplication", new() { ["memberId"] = bo.Id, ["isAccept"] = true });
        foreach (var member in new[] { eve, bo })
            member.Cloud.Documents.Listen(new Query("GuildApplication").Where("guildId", guild), found => heard[member] = found.Count);
        eve.Until(() => heard.ContainsKey(eve));
        bo.Until(() => heard.ContainsKey(bo));
        eve.Call("updateGuildMemberRole", new() { ["memberId"] = bo.Id, ["role"] = "admin" });
        Apply(anna);
        bo.Until(() => heard[bo] == 1);
        eve.Read($"User/{eve.Id}");
        Assert.Equal(0, heard[eve]);
    }

    [Fact]
    public void A_team_is_told_once_who_came_and_went_and_in_the_words_of_the_cloud()
    {
        var (anna, eve) = (Open().Named("Anna"), Open().Named("Eve"));
        var guild = anna.Call("createGuild", new() { ["name"] = "The Team" }).Text("id");
        string Tell(string type = "notification") =>
            eve.Add("UserChat", new() { ["channel"] = guild, ["typeChat"] = type, ["message"] = "Anna has left the team" });
        Assert.Throws<Refusal>(() => Tell());
        eve.Call("sendGuildApplication", new() { ["guildId"] = guild });
        eve.Merge($"UserChat/{Tell()}", new() { ["message"] = "Anna has left the team" });
        Assert.Throws<Refusal>(() => Tell());
        eve.Call("leaveGuild");
        Assert.Throws<Refusal>(() => Tell("normal"));
        Tell();
        Assert.Throws<Refusal>(() => Tell());
        var told = anna.Get<IReadOnlyList<Document>>(answer =>
            anna.Cloud.Documents.Find(new Query("UserChat").Where("channel", guild).OrderBy("updatedAt"), answer));
        Assert.Equal(["Eve joined the team", "Eve left the team"], told.Select(notice => notice.Fields.Text("message")));

        void Bar(Device who) => anna.Call("kickGuildMember", new() { ["memberId"] = who.Id, ["addToBlackList"] = true });
        Bar(eve);
        Assert.Throws<Refusal>(() => eve.Call("sendGuildApplication", new() { ["guildId"] = guild }));
        Assert.Throws<Refusal>(() => Bar(Open().Named("Bo")));
    }

    [Fact]
    public void Who_begins_anew_is_a_stranger_to_the_cloud()
    {
        var (anna, eve) = (Open().Named("Anna"), Open().Named("Eve"));
        var guild = anna.Call("createGuild", new() { ["name"] = "The Team" }).Text("id");
        var former = eve.Id;
        eve.Call("sendGuildApplication", new() { ["guildId"] = guild });
        eve.Call("deleteAccount");
        Assert.Equal(former, eve.Named("Eve").Id);
        Assert.Throws<Refusal>(() => eve.Add("UserChat", new() { ["channel"] = guild, ["typeChat"] = "notification" }));
    }

    [Fact]
    public void A_code_opens_no_account_that_has_begun_anew()
    {
        var (anna, eve) = (Open().Named("Anna"), Open().Named("Eve"));
        var code = anna.Call("createDeviceCode").Text("code");
        anna.Call("deleteAccount");
        anna.Named("Anna");
        Assert.Throws<Refusal>(() => eve.Get<CloudUser>(answer => eve.Cloud.Accounts.SignIn(code, answer)));
    }

    [Fact]
    public void What_is_no_moment_ends_nothing_and_stops_nobody()
    {
        var eve = Open().Named("Eve");
        // No index holds so long a text.
        eve.Merge($"User/{eve.Id}", new() { ["ttl"] = RandomNumberGenerator.GetHexString(9000) });
        Assert.NotNull(eve.Read($"User/{eve.Id}").Fields.Stamp("ttl"));
    }

    [Fact]
    public void Whoever_touches_what_others_have_said_moves_nothing_and_wakes_nobody()
    {
        var (anna, eve) = (Open().Named("Anna"), Open().Named("Eve"));
        var guild = anna.Call("createGuild", new() { ["name"] = "The Team" }).Text("id");
        eve.Call("sendGuildApplication", new() { ["guildId"] = guild });
        var lines = new[] { "Old", "New" }.Select(text => anna.Add("UserChat", new() { ["channel"] = guild, ["message"] = text })).ToList();
        var (heard, latest) = (0, new Query("UserChat").Where("channel", guild).OrderBy("updatedAt", isDescending: true) with { Limit = 1 });
        anna.Cloud.Documents.Listen(latest, _ => heard++);
        anna.Until(() => heard == 1);
        eve.Merge($"UserChat/{lines[0]}", []);
        Assert.Equal([lines[1]], anna.Find(latest));
        Assert.Equal(1, heard);
    }
}
