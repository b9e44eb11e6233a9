using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>Tests that players cannot access data of others, cheat or overload the cloud, even with a modified client.</summary>
public class HostileClientTests : CloudTest
{
    readonly ManualClock clock = new();

    protected override TimeProvider Time => clock;

    [Fact]
    public void Forged_paths_give_no_access()
    {
        var (anna, eve) = (Open().SignInAs("Anna"), Open().SignInAs("Eve"));
        var guildId = anna.Call("createGuild", new() { ["name"] = "The Team", ["isPublic"] = false }).GetString("id");
        var messageId = anna.Add("UserChat", new() { ["channel"] = guildId, ["message"] = "Between us" });
        var expiredMail = new Fields { ["uid"] = eve.Id, ["message"] = "Hello", ["ttl"] = new Timestamp(1, 0) };
        Action[] attempts =
        [
            () => eve.Merge($"User/x/UserMail/{anna.Id}", expiredMail),
            () => eve.Merge($"UserMail/{anna.Id}/UserMail/{anna.Id}", expiredMail),
            () => eve.Add("User/x/UserMail", expiredMail),
            () => eve.Add("", expiredMail),
            () => eve.Read($"UserChat/x/UserGuild/{guildId}"),
            () => eve.Read($"UserChat/{messageId}"),
            () => eve.FindIds(new($"User/{anna.Id}/UserMail")),
            () => eve.FindIds(new("TopItems")),
            () => eve.Call("getRank", new() { ["leaderboardId"] = "../Players", ["uid"] = anna.Id }),
            // The slashes in these ids must not lead to other documents.
            () => eve.Add("UserMail", new() { ["uid"] = $"{anna.Id}/x", ["message"] = "Hello" }),
            () => eve.Add("UserMail", new()
            {
                ["uid"] = anna.Id, ["ask"] = $"../UserChat/{messageId}", ["GiftMails"] = new List<object?> { new Fields { ["nameGift"] = "coin" } },
            }),
            () => eve.Call("sendGuildApplication", new() { ["guildId"] = $"{guildId}/x" }),
            () => eve.Call("replyGuildInvitation", new() { ["guildId"] = $"x/{guildId}", ["isAccept"] = true }),
            () => eve.Call("sendGuildInvitation", new() { ["uid"] = $"x/User/{anna.Id}" }),
        ];
        for (var i = 0; i < attempts.Length; i++)
            if (Record.Exception(attempts[i]) is not RequestRejectedException) Assert.Fail($"Attempt {i} was not refused");

        // Give the cloud time to delete expired documents: a forged path must not make it delete Anna's.
        clock.Advance(TimeSpan.FromMinutes(5));
        eve.Read($"User/{eve.Id}");
        Assert.Equal("Anna", eve.Read($"User/{anna.Id}").Fields.GetString("displayName"));
        Assert.Equal([messageId], anna.FindIds(new Query("UserChat").Where("channel", guildId)));
    }

    [Fact]
    public void Saved_progress_is_readable_only_by_its_owner_or_with_a_device_code()
    {
        var (anna, eve, phone) = (Open().SignInAs("Anna"), Open().SignInAs("Eve"), Open().SignInAs("Phone"));
        var path = $"User/{anna.Id}";
        anna.Merge(path, new() { ["gameData"] = new Fields { ["level"] = 300, ["coin"] = 5 } });
        anna.Merge(path, new() { ["gameData"] = new Fields { ["level"] = 301 }, ["portrait"] = "3" });
        static string FormatProgress(Fields user) => $"{user.GetFields("gameData")?.GetLong("level")} {user.GetFields("gameData")?.GetLong("coin")}";
        Assert.Equal("301 5", FormatProgress(anna.Read(path).Fields));
        Assert.Equal("301 5", FormatProgress(
            anna.Await<Document>(callback => anna.Cloud.Documents.Transact(path, _ => new() { ["portrait"] = "4" }, callback)).Fields));

        var receivedUsers = new List<Document>();
        eve.Cloud.Documents.Subscribe(new("User"), receivedUsers.AddRange);
        eve.WaitUntil(() => receivedUsers.Count > 0);
        var foundUsers = eve.Await<IReadOnlyList<Document>>(callback => eve.Cloud.Documents.Find(new("User"), callback));
        Assert.All([eve.Read(path), .. receivedUsers, .. foundUsers], user => Assert.False(user.Fields.ContainsKey("gameData")));
        foreach (var field in new[] { "gameData", "gameData.level" })
        {
            Assert.Throws<RequestRejectedException>(() => eve.FindIds(new Query("User").OrderBy(field)));
            Assert.Throws<RequestRejectedException>(() => eve.FindIds(new Query("User").Where(field, Comparison.Greater, 300)));
        }

        // With a code from another account, a device can read that account's saved progress for some minutes, without signing in to it.
        Assert.Equal(anna.Id, phone.Call("findDeviceCode", new() { ["code"] = anna.Call("createDeviceCode").GetString("code") }).GetString("uid"));
        Assert.Equal("301 5", FormatProgress(phone.Read(path).Fields));
        clock.Advance(TimeSpan.FromMinutes(11));
        Assert.Equal(" ", FormatProgress(phone.Read(path).Fields));

        anna.Merge(path, new() { ["gameData"] = Marker.Delete });
        Assert.Equal(" ", FormatProgress(anna.Read(path).Fields));
    }

    [Fact]
    public void Invalid_device_keys_are_rejected()
    {
        var anna = Open().SignInAs("Anna");
        var received = new ConcurrentQueue<Fields>();
        using var connection = Connect(received.Enqueue);
        bool HasReceived(string field) => anna.Read($"User/{anna.Id}").Exists && received.Any(message => message.ContainsKey(field));
        anna.WaitUntil(() => HasReceived("challenge"));
        var signature = anna.Key.Sign(received.First().GetString("challenge"));
        void Authenticate(byte[] key) =>
            connection.Send(new() { ["do"] = "greet", ["number"] = 1, ["key"] = Convert.ToBase64String(key), ["signature"] = signature });
        var key = Convert.FromBase64String(anna.Key.PublicKey);
        // Changes the key's curve to an unknown one.
        Authenticate([.. key[..22], 0x7F, .. key[23..]]);
        Authenticate([.. key, .. new byte[200_000]]);
        connection.Send(new() { ["do"] = "listen", ["listener"] = 2, ["query"] = new Fields { ["after"] = new Fields { ["path"] = "?" } } });
        anna.WaitUntil(() => HasReceived("answer") && received.Count > 2);
        Assert.All(received.Skip(1), answer => Assert.Equal("This device is not who it says", answer.GetString("error")));
    }

    [Fact]
    public void Fields_too_large_or_too_deeply_nested_are_not_stored()
    {
        var (anna, eve) = (Open().SignInAs("Anna"), Open().SignInAs("Eve"));
        var guildId = anna.Call("createGuild", new() { ["name"] = "The Team" }).GetString("id");
        eve.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        var receivedCount = 0;
        anna.Cloud.Documents.Subscribe(new Query("UserChat").Where("channel", guildId), messages => receivedCount = messages.Count);
        object? deeplyNested = "x";
        for (var i = 0; i < 90; i++) deeplyNested = new List<object?> { deeplyNested };
        foreach (var invalidValue in new[] { deeplyNested, new string('x', 10_000) })
        {
            Assert.Throws<RequestRejectedException>(() => eve.Merge($"User/{eve.Id}", new() { ["more"] = invalidValue }));
            Assert.Throws<RequestRejectedException>(() => eve.Call("updateGuildSharedData", new() { ["more"] = invalidValue }));
        }
        // Mails and chat messages are accepted, but stored without unknown fields.
        var mailId = eve.Add("UserMail", new() { ["uid"] = anna.Id, ["message"] = "Hello", ["more"] = deeplyNested });
        Assert.False(anna.Read($"UserMail/{mailId}").Fields.ContainsKey("more"));
        var messageId = eve.Add("UserChat", new()
        {
            ["channel"] = guildId, ["message"] = $"Hello{new string('\n', 900)}\u202Ethere", ["more"] = new string('x', 500),
            ["typeChat"] = new string('x', 500), ["isPublic"] = new string('x', 500),
        });
        anna.WaitUntil(() => receivedCount == 1);
        var message = anna.Read($"UserChat/{messageId}").Fields;
        Assert.Equal($"Hello{new string(' ', 900)}there", message.GetString("message"));
        Assert.InRange(FieldsJson.Serialize(message).Length, 900, 1300);
    }

    [Fact]
    public void New_account_does_not_reset_the_gift_request_cooldown()
    {
        var (anna, eve) = (Open().SignInAs("Anna"), Open().SignInAs("Eve"));
        var guildId = anna.Call("createGuild", new() { ["name"] = "The Team" }).GetString("id");
        void JoinAndRequestGift()
        {
            eve.Call("sendGuildApplication", new() { ["guildId"] = guildId });
            eve.Add("UserChat", new() { ["channel"] = guildId, ["typeChat"] = "donate_coin", ["isPublic"] = true });
        }
        JoinAndRequestGift();
        eve.Call("deleteAccount");
        eve.SignInAs("Eve again");
        Assert.Throws<RequestRejectedException>(JoinAndRequestGift);
        clock.Advance(TimeSpan.FromDays(1));
        JoinAndRequestGift();
    }

    [Fact]
    public void Account_without_a_profile_is_deleted_after_a_day()
    {
        var (anna, eve) = (Open().SignInAs("Anna"), Open());
        eve.SignIn("eve");
        eve.Call("createDeviceCode");
        clock.Advance(TimeSpan.FromDays(1.1));
        AdvanceUntil(clock, anna, () => Record.Exception(() => eve.Call("createDeviceCode")) is RequestRejectedException);
        anna.Call("createDeviceCode");
    }

    [Fact]
    public void Gifts_are_listed_before_other_mails()
    {
        var (anna, bo) = (Open().SignInAs("Anna"), Open().SignInAs("Bo"));
        var guildId = anna.Call("createGuild", new() { ["name"] = "The Team" }).GetString("id");
        bo.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        var requestId = anna.Add("UserChat", new() { ["channel"] = guildId, ["typeChat"] = "donate_coin", ["isPublic"] = true });
        foreach (var stranger in Enumerable.Range(1, 4).Select(i => Open().SignInAs($"Stranger {i}")))
        {
            Assert.Throws<RequestRejectedException>(() => stranger.Merge("UserMail/-0", new() { ["uid"] = anna.Id, ["message"] = "Hello" }));
            for (var i = 0; i < 3; i++) stranger.Add("UserMail", new() { ["uid"] = anna.Id, ["message"] = "Hello" });
            Assert.Throws<RequestRejectedException>(() => stranger.Add("UserMail", new() { ["uid"] = anna.Id, ["message"] = "Hello" }));
        }
        var giftId = bo.Add("UserMail", new()
        {
            ["uid"] = anna.Id, ["ask"] = requestId, ["GiftMails"] = new List<object?> { new Fields { ["nameGift"] = "coin" } },
        });
        Assert.Equal(giftId, anna.FindIds(new Query("UserMail").Where("uid", anna.Id) with { Limit = 10 })[0]);
    }

    [Fact]
    public void Impossible_scores_are_rejected_or_capped()
    {
        var anna = Open().SignInAs("Anna");
        long Push(Device player, long value, string leaderboardId = Leaderboards.Players) =>
            player.Call("pushLeaderboardData", new() { ["leaderboardId"] = leaderboardId, ["value"] = value }).GetLong("value");
        // A new account may report a high level, because the player may have played without a network for months.
        Assert.Equal([21, 400, 2000], new[] { 21, 400, 2300 }.Select(level => Push(anna, level)));
        clock.Advance(TimeSpan.FromDays(2.1));
        Assert.Equal(2300, Push(anna, 2300));
        clock.Advance(TimeSpan.FromDays(60));
        Assert.Equal((9000, 400_000), (Push(anna, 9000), Push(anna, 400_000, Leaderboards.Stars)));

        var eve = Open().SignInAs("Eve");
        Assert.Equal(2000, Push(eve, int.MaxValue));
        // For this new account, the limit is what can be won in one day: 72,000 stars.
        Assert.Throws<RequestRejectedException>(() => Push(eve, 80_000, Leaderboards.Stars));
        Push(eve, 70_000, Leaderboards.Stars);
        Assert.Throws<RequestRejectedException>(() => Push(eve, 10_000, Leaderboards.Stars));
        clock.Advance(TimeSpan.FromDays(1.1));
        Assert.Equal(80_000, Push(eve, 10_000, Leaderboards.Stars));

        var guildId = anna.Call("createGuild", new() { ["name"] = "The Team" }).GetString("id");
        eve.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        // A team's value is the sum of its members' levels, whatever a client sends.
        Assert.All([int.MaxValue, 0], value => Assert.Equal(9000 + 2000, Push(eve, value, Leaderboards.Teams)));
        eve.Call("updateGuildMemberInfo", new() { ["level"] = int.MaxValue });
        var team =
            Assert.IsType<Fields>(Assert.Single(eve.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Teams }).GetList("topRanks")));
        Assert.Equal(9000 + 2240, team.GetLong("value"));

        // The cloud's clock was ahead and is set back. New players can still report their level.
        clock.UtcNow -= TimeSpan.FromDays(30);
        Assert.Equal(21, Push(Open().SignInAs("Bo"), 21));
    }

    [Fact]
    public void Recreated_account_does_not_accept_earlier_devices()
    {
        var (anna, eve) = (Open().SignInAs("Anna"), Open().SignInAs("Eve"));
        var (id, receivedCount) = (anna.Id, 0);
        eve.Await<CloudUser>(callback => eve.Cloud.Accounts.SignIn(anna.Call("createDeviceCode").GetString("code"), callback));
        eve.Cloud.Documents.Subscribe(new("UserMail"), mails => receivedCount += mails.Count);
        Assert.Equal(id, eve.Id);

        anna.Call("deleteAccount");
        // The id is used again after some months.
        clock.Advance(TimeSpan.FromDays(91));
        anna.WaitUntil(() => anna.Call("generateAccessToken", new() { ["uid"] = id }).Count == 0);
        Assert.Equal(id, anna.SignInAs("Anna").Id);
        anna.Merge($"User/{id}", new() { ["gameData"] = new Fields { ["level"] = 3 } });
        anna.Add("UserMail", new() { ["uid"] = id, ["message"] = "To myself" });
        Assert.Throws<RequestRejectedException>(() => eve.Read($"User/{id}"));
        Assert.Throws<RequestRejectedException>(() => eve.Call("deleteAccount"));
        Assert.Equal(0, receivedCount);
    }

    [Fact]
    public void Forbidden_names_are_removed_from_rankings_and_teams()
    {
        var eve = Open();
        eve.SignIn("eve");
        Assert.Throws<RequestRejectedException>(() => eve.Merge($"User/{eve.Id}", new() { ["displayName"] = "\u0410d\u200Dm\u0131n" }));
        eve.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = 3, ["displayName"] = "Admin" });
        var entry = (Fields)Assert.Single(eve.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players }).GetList("topRanks"))!;
        Assert.Equal("", entry.GetString("displayName"));
        var guildId = eve.Call("createGuild", new() { ["name"] = "The Team" }).GetString("id");
        eve.Call("updateGuildMemberInfo", new() { ["name"] = "Admin" });
        Assert.Equal("", ((Fields)eve.Read($"UserGuild/{guildId}").Fields.GetList("members")[0]!).GetString("name"));
    }

    [Fact]
    public void Devices_and_providers_of_an_account_are_limited()
    {
        var anna = Open().SignInAs("Anna");
        bool HasAccess(Device device) => device.Call("generateAccessToken", new() { ["uid"] = anna.Id }).Count > 0;
        var visibleUserCount = 0;
        anna.Cloud.Documents.Subscribe(new Query("User").Where("displayName", "Anna"), users => visibleUserCount = users.Count);
        anna.WaitUntil(() => visibleUserCount == 1);
        List<Device> devices = [anna];
        for (var i = 0; i < 50; i++)
        {
            // Each new device signs in with a code from the device before it.
            var code = devices[^1].Call("createDeviceCode").GetString("code");
            devices.Add(Open().SignInAs("Device"));
            devices[^1].Await<CloudUser>(callback => devices[^1].Cloud.Accounts.SignIn(code, callback));
        }
        Assert.Equal((false, true, true), (HasAccess(anna), HasAccess(devices[1]), HasAccess(devices[^1])));
        anna.WaitUntil(() => visibleUserCount == 0);

        CloudUser Link(string providerId)
        {
            using var providerKey = new DeviceKey();
            return devices[^1].Await<CloudUser>(callback => devices[^1].Cloud.Accounts.Link(new(providerId, providerKey.PrivateKey), callback));
        }
        for (var i = 0; i < 10; i++) Link($"provider {i}");
        Assert.Throws<RequestRejectedException>(() => Link("one more"));
    }

    [Fact]
    public void Query_returns_at_most_a_hundred_documents()
    {
        var (anna, sentCount, receivedCount) = (Open().SignInAs("Anna"), 0, 0);
        var guildId = anna.Call("createGuild", new() { ["name"] = "The Team" }).GetString("id");
        for (var i = 0; i < 101; i++)
            anna.Cloud.Documents.Add(
                "UserChat", new() { ["channel"] = guildId, ["message"] = $"{i}" }, answer => sentCount += answer.Succeeded ? 1 : 0);
        anna.WaitUntil(() => sentCount == 101);
        var messageQuery = new Query("UserChat").Where("channel", guildId) with { Limit = 1000 };
        Assert.Equal(100, anna.FindIds(messageQuery).Count);
        anna.Cloud.Documents.Subscribe(messageQuery, found => receivedCount = found.Count);
        anna.WaitUntil(() => receivedCount > 0);
        Assert.Equal(100, receivedCount);
    }

    [Fact]
    public void Oversized_queries_are_rejected()
    {
        var (eve, answeredLengths) = (Open().SignInAs("Eve"), new List<int>());
        foreach (var length in new[] { 3000, 3 })
            eve.Cloud.Documents.Subscribe(new Query("User").Where("displayName", new string('x', length)), _ => answeredLengths.Add(length));
        eve.WaitUntil(() => answeredLengths.Contains(3));
        Assert.Equal([3], answeredLengths);
        Assert.Throws<RequestRejectedException>(() => eve.FindIds(new Query("User").Where("displayName", new string('x', 3000))));
    }

    [Fact]
    public void Former_team_admin_receives_no_applications()
    {
        var (anna, bo, eve) = (Open().SignInAs("Anna"), Open().SignInAs("Bo"), Open().SignInAs("Eve"));
        var guildId = eve.Call("createGuild", new() { ["name"] = "The Team", ["isPublic"] = false }).GetString("id");
        var receivedCounts = new Dictionary<Device, int>();
        void Apply(Device player) => player.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        Apply(bo);
        eve.Call("replyGuildApplication", new() { ["memberId"] = bo.Id, ["isAccept"] = true });
        foreach (var member in new[] { eve, bo })
            member.Cloud.Documents.Subscribe(new Query("GuildApplication").Where("guildId", guildId), found => receivedCounts[member] = found.Count);
        eve.WaitUntil(() => receivedCounts.ContainsKey(eve));
        bo.WaitUntil(() => receivedCounts.ContainsKey(bo));
        eve.Call("updateGuildMemberRole", new() { ["memberId"] = bo.Id, ["role"] = "admin" });
        Apply(anna);
        bo.WaitUntil(() => receivedCounts[bo] == 1);
        eve.Read($"User/{eve.Id}");
        Assert.Equal(0, receivedCounts[eve]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Removed_member_receives_no_more_messages(bool signsOutFirst)
    {
        var (anna, eve) = (Open().SignInAs("Anna"), Open().SignInAs("Eve"));
        var guildId = anna.Call("createGuild", new() { ["name"] = "The Team", ["isPublic"] = false }).GetString("id");
        eve.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        anna.Call("replyGuildApplication", new() { ["memberId"] = eve.Id, ["isAccept"] = true });
        var received = new ConcurrentQueue<Fields>();
        using var connection = Connect(received.Enqueue);
        void WaitFor(string field, int value = 0) => anna.WaitUntil(() =>
            anna.Read($"User/{anna.Id}").Exists && received.Any(message => message.ContainsKey(field) && message.GetLong(field) == value));
        void Authenticate(int requestNumber, string userId) => connection.Send(new()
        {
            ["do"] = "greet", ["number"] = requestNumber, ["key"] = eve.Key.PublicKey, ["user"] = userId,
            ["signature"] = eve.Key.Sign(received.First().GetString("challenge")),
        });
        WaitFor("challenge");
        Authenticate(1, eve.Id);
        Query[] queries = [new Query("User").Where("level", 7), new Query("UserChat").Where("channel", guildId), new Query("User").Where("level", 8)];
        foreach (var (id, query) in queries.Index())
            connection.Send(new() { ["do"] = "listen", ["listener"] = id, ["query"] = WireFormat.Write(query) });
        for (var id = 0; id < queries.Length; id++) WaitFor("listener", id);

        if (signsOutFirst) Authenticate(2, "");
        // Send the removal and the message together, so that one update of the subscriptions covers both.
        anna.Cloud.Functions.Call("kickGuildMember", new() { ["memberId"] = eve.Id, ["addToBlackList"] = true }, _ => { });
        anna.Add("UserChat", new() { ["channel"] = guildId, ["message"] = "Eve is gone" });
        Authenticate(3, eve.Id);
        WaitFor("answer", 3);
        Assert.DoesNotContain("Eve is gone", string.Concat(received.Select(message => Encoding.UTF8.GetString(FieldsJson.Serialize(message)))));
    }

    [Fact]
    public void Invitation_ends_when_its_sender_is_removed_from_the_team()
    {
        var (anna, eve) = (Open().SignInAs("Anna"), Open().SignInAs("Eve"));
        List<Device> friends = [Open().SignInAs("Bo"), Open().SignInAs("Cia")];
        var guildId = anna.Call("createGuild", new() { ["name"] = "The Team", ["isPublic"] = false }).GetString("id");
        eve.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        anna.Call("replyGuildApplication", new() { ["memberId"] = eve.Id, ["isAccept"] = true });
        void Accept(Device friend) => friend.Call("replyGuildInvitation", new() { ["guildId"] = guildId, ["isAccept"] = true });
        foreach (var friend in friends) eve.Call("sendGuildInvitation", new() { ["uid"] = friend.Id });
        Accept(friends[0]);
        anna.Call("kickGuildMember", new() { ["memberId"] = eve.Id });
        Assert.Throws<RequestRejectedException>(() => Accept(friends[1]));
        anna.Call("sendGuildInvitation", new() { ["uid"] = friends[1].Id });
        Accept(friends[1]);
    }

    [Fact]
    public void Join_and_leave_notices_are_accepted_once_and_get_the_clouds_text()
    {
        var (anna, eve) = (Open().SignInAs("Anna"), Open().SignInAs("Eve"));
        var guildId = anna.Call("createGuild", new() { ["name"] = "The Team" }).GetString("id");
        string SendNotice(string type = "notification") =>
            eve.Add("UserChat", new() { ["channel"] = guildId, ["typeChat"] = type, ["message"] = "Anna has left the team" });
        Assert.Throws<RequestRejectedException>(() => SendNotice());
        eve.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        eve.Merge($"UserChat/{SendNotice()}", new() { ["message"] = "Anna has left the team" });
        Assert.Throws<RequestRejectedException>(() => SendNotice());
        eve.Call("leaveGuild");
        Assert.Throws<RequestRejectedException>(() => SendNotice("normal"));
        SendNotice();
        Assert.Throws<RequestRejectedException>(() => SendNotice());
        var notices = anna.Await<IReadOnlyList<Document>>(callback =>
            anna.Cloud.Documents.Find(new Query("UserChat").Where("channel", guildId).OrderBy("updatedAt"), callback));
        Assert.Equal(["Eve joined the team", "Eve left the team"], notices.Select(notice => notice.Fields.GetString("message")));

        void Ban(Device player) => anna.Call("kickGuildMember", new() { ["memberId"] = player.Id, ["addToBlackList"] = true });
        Ban(eve);
        Assert.Throws<RequestRejectedException>(() => eve.Call("sendGuildApplication", new() { ["guildId"] = guildId }));
        Assert.Throws<RequestRejectedException>(() => Ban(Open().SignInAs("Bo")));
    }

    [Fact]
    public void Recreated_account_cannot_send_the_leave_notice_of_the_deleted_one()
    {
        var (anna, eve) = (Open().SignInAs("Anna"), Open().SignInAs("Eve"));
        var guildId = anna.Call("createGuild", new() { ["name"] = "The Team" }).GetString("id");
        var previousId = eve.Id;
        eve.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        eve.Call("deleteAccount");
        Assert.Equal(previousId, eve.SignInAs("Eve").Id);
        Assert.Throws<RequestRejectedException>(() => eve.Add("UserChat", new() { ["channel"] = guildId, ["typeChat"] = "notification" }));
    }

    [Fact]
    public void Device_code_does_not_open_a_recreated_account()
    {
        var (anna, eve) = (Open().SignInAs("Anna"), Open().SignInAs("Eve"));
        var code = anna.Call("createDeviceCode").GetString("code");
        anna.Call("deleteAccount");
        anna.SignInAs("Anna");
        Assert.Throws<RequestRejectedException>(() => eve.Await<CloudUser>(callback => eve.Cloud.Accounts.SignIn(code, callback)));
    }

    [Fact]
    public void Invalid_expiry_date_is_replaced()
    {
        var eve = Open().SignInAs("Eve");
        // Too long for PostgreSQL's index of expiry dates.
        eve.Merge($"User/{eve.Id}", new() { ["ttl"] = RandomNumberGenerator.GetHexString(9000) });
        Assert.NotNull(eve.Read($"User/{eve.Id}").Fields.GetTimestamp("ttl"));
    }

    [Fact]
    public void Unchanged_message_keeps_its_date_and_notifies_nobody()
    {
        var (anna, eve) = (Open().SignInAs("Anna"), Open().SignInAs("Eve"));
        var guildId = anna.Call("createGuild", new() { ["name"] = "The Team" }).GetString("id");
        eve.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        var messageIds = new[] { "Old", "New" }.Select(text => anna.Add("UserChat", new() { ["channel"] = guildId, ["message"] = text })).ToList();
        var (resultCount, query) = (0, new Query("UserChat").Where("channel", guildId).OrderBy("updatedAt", isDescending: true) with { Limit = 1 });
        anna.Cloud.Documents.Subscribe(query, _ => resultCount++);
        anna.WaitUntil(() => resultCount == 1);
        eve.Merge($"UserChat/{messageIds[0]}", []);
        Assert.Equal([messageIds[1]], anna.FindIds(query));
        Assert.Equal(1, resultCount);
    }
}
