using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>Tests limits on what players can do in teams, chats and mails.</summary>
public sealed class LimitTests : CloudTest
{
    readonly ManualClock clock = new();

    protected override CloudSettings Settings => new() { MaxGiftsPerRequest = 2, MaxMessagesPerPlayer = 5, MaxGuildMembers = 4 };
    protected override TimeProvider Time => clock;

    static string CreateTeam(Device admin, bool isPublic = true) =>
        admin.Call("createGuild", new() { ["name"] = "The Team", ["isPublic"] = isPublic, ["levelRequire"] = "20" }).GetString("id");

    /// <summary>Joins a public team, or applies to a private one.</summary>
    static void Join(Device player, string guildId) => player.Call("sendGuildApplication", new() { ["guildId"] = guildId });

    [Fact]
    public void Gift_requests_are_limited_in_gifts_duration_and_frequency()
    {
        var requester = Open().SignInAs("Asker");
        var guildId = CreateTeam(requester);
        List<Device> givers = [.. new[] { "Bo", "Cia", "Dag" }.Select(name => Open().SignInAs(name))];
        foreach (var giver in givers) Join(giver, guildId);
        string SendGiftRequest() => requester.Add("UserChat", new()
        {
            ["channel"] = guildId, ["typeChat"] = "donate_live", ["isPublic"] = true, ["ttl"] = Timestamp.From(clock.UtcNow + TimeSpan.FromHours(1)),
        });
        void Give(Device giver, string requestId) => giver.Add("UserMail", new()
        {
            ["uid"] = requester.Id, ["ask"] = requestId, ["GiftMails"] = new List<object?> { new Fields { ["nameGift"] = "live" } },
        });
        // The game offers the next request according to this field.
        bool IsTooEarly() => requester.Read($"User/{requester.Id}").Fields.GetFields("giftRequests")!.ContainsKey("live");

        var firstRequestId = SendGiftRequest();
        Give(givers[0], firstRequestId);
        Give(givers[1], firstRequestId);
        Assert.Throws<RequestRejectedException>(() => Give(givers[2], firstRequestId));
        clock.Advance(TimeSpan.FromHours(3.9));
        requester.Merge($"User/{requester.Id}", new() { ["giftRequests"] = new Fields() });
        Assert.True(IsTooEarly());
        Assert.Throws<RequestRejectedException>(SendGiftRequest);
        clock.Advance(TimeSpan.FromHours(0.1));
        Assert.False(IsTooEarly());
        var secondRequestId = SendGiftRequest();
        clock.Advance(TimeSpan.FromHours(1));
        Assert.Throws<RequestRejectedException>(() => Give(givers[0], secondRequestId));
    }

    [Fact]
    public void Teams_reject_banned_uninvited_and_low_level_players()
    {
        var (admin, otherAdmin) = (Open().SignInAs("Head"), Open().SignInAs("Other"));
        var (publicTeamId, privateTeamId) = (CreateTeam(admin), CreateTeam(otherAdmin, isPublic: false));
        var (beginner, expert) = (Open().SignInAs("Low"), Open().SignInAs("High"));
        foreach (var (player, level) in new[] { (beginner, 19), (expert, 20) })
            player.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = level });
        Assert.Throws<RequestRejectedException>(() => Join(beginner, publicTeamId));
        Assert.Throws<RequestRejectedException>(
            () => expert.Call("replyGuildInvitation", new() { ["guildId"] = privateTeamId, ["isAccept"] = true }));
        Join(expert, publicTeamId);
        admin.Call("kickGuildMember", new() { ["memberId"] = expert.Id, ["addToBlackList"] = true });
        Assert.Throws<RequestRejectedException>(() => Join(expert, publicTeamId));
    }

    [Fact]
    public void New_accounts_are_counted_for_an_hour_even_if_the_clock_was_ahead()
    {
        using var store = new Store(new SqliteDatabase(), clock);
        store.Begin();
        void CountAccount() => SignUpLimit.Enforce(new(store, new() { MaxHourlyAccountsPerNetwork = 1 }, "") { NetworkAddress = "192.0.2.1" });
        clock.UtcNow += TimeSpan.FromDays(30);
        CountAccount();
        clock.UtcNow -= TimeSpan.FromDays(30);
        CountAccount();
        Assert.Throws<RequestRejectedException>(CountAccount);
        clock.Advance(TimeSpan.FromHours(1));
        CountAccount();
    }

    [Fact]
    public void Player_counts_as_active_for_three_days_even_if_the_clock_was_ahead()
    {
        using var store = new Store(new SqliteDatabase(), clock);
        store.Begin();
        clock.UtcNow += TimeSpan.FromDays(30);
        store.Write(Accounts.GetPath("anna"), []);
        clock.UtcNow -= TimeSpan.FromDays(30);
        PlayerActivity.Record(new(store, new(), "anna"));
        Assert.True(PlayerActivity.WasRecentlyActive(store, "anna"));
        clock.Advance(TimeSpan.FromDays(4));
        Assert.False(PlayerActivity.WasRecentlyActive(store, "anna"));
    }

    [Fact]
    public void Leave_notice_must_be_sent_within_a_minute()
    {
        var (admin, member) = (Open().SignInAs("Head"), Open().SignInAs("Guest"));
        var guildId = CreateTeam(admin);
        Join(member, guildId);
        member.Call("leaveGuild");
        clock.Advance(TimeSpan.FromMinutes(2));
        Assert.Throws<RequestRejectedException>(() => member.Add("UserChat", new() { ["channel"] = guildId, ["typeChat"] = "notification" }));
    }

    [Fact]
    public void Full_team_cannot_accept_an_earlier_application()
    {
        var admin = Open().SignInAs("Head");
        var guildId = CreateTeam(admin, isPublic: false);
        List<Device> players = [.. new[] { "Bo", "Cia", "Dag", "Eva" }.Select(name => Open().SignInAs(name))];
        foreach (var player in players) Join(player, guildId);
        void Accept(Device player) => admin.Call("replyGuildApplication", new() { ["memberId"] = player.Id, ["isAccept"] = true });
        players[..3].ForEach(Accept);
        Assert.Throws<RequestRejectedException>(() => Accept(players[3]));
    }

    [Fact]
    public void Chat_messages_of_a_player_are_limited()
    {
        var (admin, member) = (Open().SignInAs("Head"), Open().SignInAs("Guest"));
        var guildId = CreateTeam(admin);
        Join(member, guildId);
        void SendMessage(Device player) => player.Add("UserChat", new()
        {
            ["channel"] = guildId, ["message"] = "Hello", ["ttl"] = Timestamp.From(clock.UtcNow + TimeSpan.FromMinutes(1)),
        });
        for (var i = 0; i < 5; i++) SendMessage(member);
        Assert.Throws<RequestRejectedException>(() => SendMessage(member));
        SendMessage(admin);
        clock.Advance(TimeSpan.FromDays(6.9));
        // Give the cloud time to delete what has expired.
        for (var i = 0; i < 3; i++) admin.Read($"UserGuild/{guildId}");
        Assert.Throws<RequestRejectedException>(() => SendMessage(member));
        clock.Advance(TimeSpan.FromDays(0.2));
        // The member can write again as soon as the cloud has deleted the expired messages.
        AdvanceUntil(clock, member, () => Record.Exception(() => SendMessage(member)) is null);
    }

    [Fact]
    public void Documents_cannot_consist_of_many_tiny_values()
    {
        var player = Open().SignInAs("Anna");
        void Save(int count) => player.Merge($"User/{player.Id}", new()
        {
            ["gameData"] = new Fields { ["list"] = Enumerable.Range(0, count).Select(_ => (object?)new Fields()).ToList() },
        });
        Save(3000);
        Assert.Throws<RequestRejectedException>(() => Save(5000));
    }

    [Fact]
    public void Undeleted_mails_from_one_sender_are_limited()
    {
        var (anna, bo, eve) = (Open().SignInAs("Anna"), Open().SignInAs("Bo"), Open().SignInAs("Eve"));
        string SendMail(Device recipient) => eve.Add("UserMail", new()
        {
            ["uid"] = recipient.Id, ["message"] = "Hello", ["ttl"] = Timestamp.From(clock.UtcNow + TimeSpan.FromMinutes(1)),
        });
        var mailIds = Enumerable.Range(0, 3).Select(_ => SendMail(anna)).ToList();
        // Mails that expired soon would make room for further ones.
        for (var i = 0; i < 40; i++)
        {
            clock.Advance(TimeSpan.FromHours(0.75));
            anna.Read($"User/{anna.Id}");
        }
        Assert.Throws<RequestRejectedException>(() => SendMail(anna));
        anna.Delete($"UserMail/{mailIds[0]}");
        SendMail(anna);
        for (var i = 0; i < 2; i++) SendMail(bo);
        Assert.Throws<RequestRejectedException>(() => SendMail(bo));
    }
}
