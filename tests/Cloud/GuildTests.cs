using Trillium.Cloud;

namespace Trillium.Tests;

/// <summary>Tests teams, which the protocol calls guilds, with their chat and gifts.</summary>
public class GuildTests : CloudTest
{
    static readonly string[] rankings = [Leaderboards.Players, Leaderboards.Stars];

    protected override CloudSettings Settings => new() { MaxGuildMembers = 6 };

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Team_and_member_documents_stay_consistent(int seed)
    {
        var random = new Random(seed);
        var players = Enumerable.Range(0, 14).Select(i => Open().SignInAs($"Player {i}")).ToList();
        var observer = Open().SignInAs("Judge");
        foreach (var player in players)
            foreach (var board in rankings) player.Call("pushLeaderboardData", new() { ["leaderboardId"] = board, ["value"] = 5L });
        var (acceptedCount, rejectedCount) = (0, 0);
        for (var step = 0; step < 500; step++)
        {
            var player = players[random.Next(players.Count)];
            var targetId = players[random.Next(players.Count)].Id;
            var guildIds = observer.FindIds(new("UserGuild"));
            var guildId = guildIds.Count == 0 ? "none" : guildIds[random.Next(guildIds.Count)];
            try
            {
                SendRandomRequest(random, player, targetId, guildId);
                acceptedCount++;
            }
            catch (RequestRejectedException)
            {
                rejectedCount++;
            }
            AssertConsistent(observer);
        }
        Assert.True(acceptedCount > 100 && rejectedCount > 100, $"{acceptedCount} done, {rejectedCount} refused");
    }

    [Fact]
    public void Device_that_enters_another_account_leaves_nobody_behind_in_its_team_and_the_rankings()
    {
        Device phone = Open().SignInAs("Anna"), laptop = Open().SignInAs("Laptop"), friend = Open().SignInAs("Ben");
        var guildId = laptop.Call("createGuild", new() { ["name"] = "Roses", ["isPublic"] = true }).GetString("id");
        friend.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        foreach (var player in new[] { laptop, friend }) player.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = 5L });
        laptop.Await<CloudUser>(callback => laptop.Cloud.Accounts.SignIn(phone.Call("createDeviceCode").GetString("code"), callback));
        var members = friend.Read($"UserGuild/{guildId}").Fields.GetList("members").OfType<Fields>();
        Assert.Equal([(friend.Id, "admin")], members.Select(member => (member.GetString("uid"), member.GetString("role"))));
        var ranks = friend.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players }).GetList("topRanks").OfType<Fields>();
        Assert.Equal([friend.Id], ranks.Select(rank => rank.GetString("uid")));
    }

    [Fact]
    public void Account_with_its_garden_and_places_is_deleted_when_the_last_of_its_devices_enters_another_one()
    {
        Device phone = Open().SignInAs("Anna"), laptop = Open().SignInAs("Laptop"), friend = Open().SignInAs("Ben");
        var annaId = phone.Id;
        phone.Call("createGuild", new() { ["name"] = "Roses" });
        phone.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = 5L });
        phone.Merge($"User/{phone.Id}", new() { ["gameData"] = new Fields { ["level"] = 30 } });
        static void Enter(Device device, Device owner) =>
            device.Await<CloudUser>(callback => device.Cloud.Accounts.SignIn(owner.Call("createDeviceCode").GetString("code"), callback));
        // Returns whether Anna is in a team, and the number of players in the ranking.
        (bool, int) GetPlaces() => (friend.Read($"User/{annaId}").Fields.ContainsKey("guild"),
            friend.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players }).GetList("topRanks").Count);
        Enter(laptop, phone);
        Enter(laptop, friend);
        Assert.Equal((true, 1), GetPlaces());
        Enter(phone, friend);
        Assert.Equal((false, 0), GetPlaces());
        // The name and the garden must not return when the player deletes the new account.
        phone.Call("deleteAccount");
        phone.SignIn("Anna");
        Assert.Empty(phone.Read($"User/{phone.Id}").Fields);
    }

    static void SendRandomRequest(Random random, Device player, string targetId, string guildId)
    {
        bool NextBool() => random.Next(2) == 0;
        switch (random.Next(15))
        {
            case 0:
                player.Call("createGuild", new()
                {
                    ["name"] = "Team of " + random.Next(100), ["isPublic"] = NextBool(), ["members"] = new List<object?> { targetId },
                    ["sharedData"] = new Fields { ["memberCount"] = 40 },
                });
                break;
            case 1 or 2: player.Call("sendGuildApplication", new() { ["guildId"] = guildId }); break;
            case 3 or 4: player.Call("replyGuildApplication", new() { ["memberId"] = targetId, ["isAccept"] = NextBool() }); break;
            case 5: player.Call("sendGuildInvitation", new() { ["uid"] = targetId }); break;
            case 6: player.Call("replyGuildInvitation", new() { ["guildId"] = guildId, ["isAccept"] = NextBool() }); break;
            case 7: player.Call("updateGuildMemberRole", new() { ["memberId"] = targetId, ["role"] = NextBool() ? "admin" : "member" }); break;
            case 8: player.Call("kickGuildMember", new() { ["memberId"] = targetId, ["addToBlackList"] = random.Next(8) == 0 }); break;
            case 9: player.Call("updateGuildSharedData", new() { ["memberCount"] = random.Next(-5, 60) }); break;
            case 10: player.Call("updateGuildMemberInfo", new() { ["name"] = "Eve", ["role"] = "admin", ["uid"] = targetId }); break;
            case 11:
                player.Call("updateGuildInfo", new() { ["name"] = "Friends " + random.Next(100), ["members"] = new List<object?>() });
                break;
            case 12: player.Call("leaveGuild"); break;
            case 13: player.Merge($"User/{player.Id}", new() { ["displayName"] = $" Player\n{random.Next(100)} " }); break;
            case 14:
                player.Call("pushLeaderboardData", new()
                {
                    ["leaderboardId"] = Leaderboards.Players, ["value"] = random.Next(100), ["replaces"] = NextBool(),
                });
                break;
        }
    }

    static void AssertConsistent(Device observer)
    {
        var users = observer.Await<IReadOnlyList<Document>>(callback => observer.Cloud.Documents.Find(new("User"), callback));
        var guilds = observer.Await<IReadOnlyList<Document>>(callback => observer.Cloud.Documents.Find(new("UserGuild"), callback));
        var memberships = users.Where(user => user.Fields.GetString("guild").Length > 0).Select(user => (user.Fields.GetString("guild"), user.Id))
            .Order().ToList();
        var listedMembers =
            guilds.SelectMany(guild => guild.Fields.GetList("members").OfType<Fields>().Select(member => (guild.Id, member.GetString("uid"))))
            .Order().ToList();
        Assert.Equal(memberships, listedMembers);
        var levels = observer.Call("getTopRanks", new() { ["leaderboardId"] = Leaderboards.Players }).GetList("topRanks").OfType<Fields>()
            .ToDictionary(entry => entry.GetString("uid"), entry => entry.GetLong("value"));
        Assert.All(guilds.SelectMany(guild => guild.Fields.GetList("members").OfType<Fields>()), member => Assert.Equal(
            (users.Single(user => user.Id == member.GetString("uid")).Fields.GetString("displayName"), levels[member.GetString("uid")]),
            (member.GetString("name"), member.GetLong("level"))));
        var guildNames = guilds.ToDictionary(guild => guild.Id, guild => guild.Fields.GetString("name"));
        foreach (var board in rankings)
            Assert.All(observer.Call("getTopRanks", new() { ["leaderboardId"] = board }).GetList("topRanks").OfType<Fields>(), entry =>
                Assert.Equal(guildNames.GetValueOrDefault(users.Single(user => user.Id == entry.GetString("uid")).Fields.GetString("guild"), ""),
                    entry.GetString("guildName")));
        foreach (var guild in guilds)
        {
            var members = guild.Fields.GetList("members").OfType<Fields>().ToList();
            Assert.InRange(members.Count, 1, 6);
            Assert.Equal(members.Count, guild.Fields.Find("sharedData.memberCount") is long count ? count : -1);
            Assert.Single(members, member => member.GetString("role") == "admin");
        }
    }

    [Fact]
    public void Longest_serving_member_replaces_a_leaving_admin_and_the_chat_says_so()
    {
        var members = new[] { "Anna", "Bo", "Cia" }.Select(name => Open().SignInAs(name)).ToList();
        var guildId = members[0].Call("createGuild", new() { ["name"] = "The Team" }).GetString("id");
        foreach (var member in members.Skip(1)) member.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        members[0].Call("leaveGuild");
        var admin = members[2].Read($"UserGuild/{guildId}").Fields.GetList("members").OfType<Fields>()
            .Single(member => member.GetString("role") == "admin");
        Assert.Equal(members[1].Id, admin.GetString("uid"));
        var chatQuery = new Query("UserChat").Where("channel", guildId);
        string[] GetMessages() => [.. members[2].FindIds(chatQuery).Select(id => members[2].Read($"UserChat/{id}").Fields.GetString("message"))];
        Assert.Equal(["Bo leads the team now"], GetMessages());
        members[1].Call("leaveGuild");
        Assert.Equal(["Cia leads the team now"], GetMessages());
    }

    [Fact]
    public void Gifts_for_a_request_are_checked_and_counted_by_the_cloud()
    {
        var requester = Open().SignInAs("Asker");
        var guildId = requester.Call("createGuild", new() { ["name"] = "Givers" }).GetString("id");
        var givers = new[] { "Bo", "Cia" }.Select(name => Open().SignInAs(name)).ToList();
        foreach (var giver in givers) giver.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        var requestId = requester.Add("UserChat",
            new() { ["channel"] = guildId, ["typeChat"] = "donate_coin", ["isPublic"] = true, ["donated"] = -7, ["sender"] = givers[0].Id });
        Assert.Throws<RequestRejectedException>(() =>
            requester.Add("UserChat", new() { ["channel"] = guildId, ["typeChat"] = "donate_coin", ["isPublic"] = true }));

        Fields CreateGift(Device recipient, string kind = "coin", string? otherRequestId = null) => new()
        {
            ["uid"] = recipient.Id, ["ask"] = otherRequestId ?? requestId, ["sender"] = "somebody", ["name"] = "The King",
            ["GiftMails"] = new List<object?> { new Fields { ["nameGift"] = kind, ["countGift"] = 1_000_000 } },
        };
        var stranger = Open().SignInAs("Stranger");
        Action[] invalidAttempts =
        [
            () => stranger.Add("UserMail", CreateGift(requester)),
            () => requester.Add("UserMail", CreateGift(requester)),
            () => givers[0].Add("UserMail", CreateGift(givers[1])),
            () => givers[0].Add("UserMail", CreateGift(requester, "diamond")),
            () => givers[0].Add("UserMail", CreateGift(requester, otherRequestId: "nothing")),
            // Too long as JSON. This is noticed only after the gift was counted, so the count must be undone.
            () => givers[0].Add("UserMail", CreateGift(requester).Merge(new() { ["message"] = string.Concat(Enumerable.Repeat("🌻", 400)) })),
        ];
        foreach (var attempt in invalidAttempts) Assert.Throws<RequestRejectedException>(attempt);
        // A client that raises the count without sending a gift changes nothing: the player can still give.
        givers[0].Merge($"UserChat/{requestId}", new() { ["donated"] = 1 });
        var mailId = givers[0].Add("UserMail", CreateGift(requester));
        Assert.Throws<RequestRejectedException>(() => givers[0].Add("UserMail", CreateGift(requester)));
        givers[1].Add("UserMail", CreateGift(requester));
        givers[1].Call("updateGuildMemberInfo", new() { ["help"] = 9 });
        Assert.Equal([0, 1, 1], requester.Read($"UserGuild/{guildId}").Fields.GetList("members").OfType<Fields>()
            .Select(member => member.GetLong("help")));
        // A modified client could write to the request itself. The cloud ignores these values.
        foreach (var giver in givers)
            giver.Merge($"UserChat/{requestId}",
                new() { ["donated"] = 5, ["message"] = "Bought", ["sender"] = giver.Id, ["idMemberDonate"] = new List<object?> { giver.Id } });

        var message = requester.Read($"UserChat/{requestId}").Fields;
        Assert.Equal((2, requester.Id, ""), (message.GetLong("donated"), message.GetString("sender"), message.GetString("message")));
        Assert.Equal(givers.Select(giver => giver.Id), message.GetList("idMemberDonate"));
        var gift = requester.Read($"UserMail/{mailId}").Fields;
        Assert.Equal((givers[0].Id, "Bo", 20),
            (gift.GetString("sender"), gift.GetString("name"), Assert.IsType<Fields>(gift.GetList("GiftMails")[0]).GetLong("countGift")));
        Assert.Throws<RequestRejectedException>(() => givers[1].Delete($"UserMail/{mailId}"));
        requester.Delete($"UserMail/{mailId}");
        Assert.Throws<RequestRejectedException>(() => requester.Delete($"UserMail/{mailId}"));
    }

    [Fact]
    public void Unclaimed_gifts_are_not_lost_when_the_device_is_linked_to_another_account()
    {
        Device laptop = Open().SignInAs("Laptop"), friend = Open().SignInAs("Ben"), phone = Open().SignInAs("Anna");
        var guildId = laptop.Call("createGuild", new() { ["name"] = "Roses" }).GetString("id");
        friend.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        var requestId = laptop.Add("UserChat", new() { ["channel"] = guildId, ["typeChat"] = "donate_coin", ["isPublic"] = true });
        var mailId = friend.Add("UserMail", new()
        {
            ["uid"] = laptop.Id, ["ask"] = requestId, ["GiftMails"] = new List<object?> { new Fields { ["nameGift"] = "coin" } },
        });
        laptop.Await<CloudUser>(callback => laptop.Cloud.Accounts.SignIn(phone.Call("createDeviceCode").GetString("code"), callback));
        Assert.Equal([mailId], phone.FindIds(new("UserMail")));
    }

    [Fact]
    public void Only_members_can_read_and_write_the_chat_apart_from_one_leave_notice()
    {
        var anna = Open().SignInAs("Anna");
        var guildId = anna.Call("createGuild", new() { ["name"] = "Talkers" }).GetString("id");
        var bo = Open().SignInAs("Bo");
        Fields CreateMessage(string text) => new() { ["channel"] = guildId, ["message"] = text, ["typeChat"] = "normal" };
        var results = new List<string>();
        var query = new Query("UserChat").Where("channel", guildId).OrderBy("updatedAt", isDescending: true) with { Limit = 50 };
        using var subscription = bo.Cloud.Documents.Subscribe(query, messages =>
            results.Add(string.Join(' ', messages.Select(message => message.Fields.GetString("message")))));
        Assert.Throws<RequestRejectedException>(() => bo.Add("UserChat", CreateMessage("Let me in")));
        anna.Add("UserChat", CreateMessage("Hello"));
        Assert.Throws<RequestRejectedException>(() => anna.Add("UserChat", CreateMessage(new string('!', 1001))));
        bo.WaitUntil(() => results.Count == 1);
        bo.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        bo.WaitUntil(() => results.Count == 2);
        anna.Add("UserChat", CreateMessage("Welcome"));
        bo.WaitUntil(() => results.Count == 3);
        bo.Call("leaveGuild");
        bo.WaitUntil(() => results.Count == 4);
        bo.Add("UserChat", CreateMessage("").Merge(new() { ["typeChat"] = "notification" }));
        anna.Add("UserChat", CreateMessage("Is he gone?"));
        bo.Read($"User/{bo.Id}");
        Assert.Equal(["", "Hello", "Welcome Hello", ""], results);
        Assert.Equal(4, anna.FindIds(query).Count);
    }
}
