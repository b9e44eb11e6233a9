using Trillium.Cloud;

namespace Trillium.Tests;

/// <summary>Tests teams, which the protocol calls guilds, with their chat and gifts.</summary>
public class GuildTests : CloudTest
{
    protected override CloudSettings Settings => new() { MaxGuildMembers = 6 };

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Team_and_member_documents_stay_consistent(int seed)
    {
        var random = new Random(seed);
        var players = Enumerable.Range(0, 14).Select(i => Open().SignInAs($"Player {i}")).ToList();
        var observer = Open().SignInAs("Judge");
        var (accepted, rejected) = (0, 0);
        for (var step = 0; step < 500; step++)
        {
            var player = players[random.Next(players.Count)];
            var other = players[random.Next(players.Count)].Id;
            var guilds = observer.Find(new("UserGuild"));
            var guild = guilds.Count == 0 ? "none" : guilds[random.Next(guilds.Count)];
            try
            {
                Act(random, player, other, guild);
                accepted++;
            }
            catch (RequestRejectedException)
            {
                rejected++;
            }
            Check(observer);
        }
        Assert.True(accepted > 100 && rejected > 100, $"{accepted} done, {rejected} refused");
    }

    static void Act(Random random, Device player, string other, string guild)
    {
        bool NextBool() => random.Next(2) == 0;
        switch (random.Next(13))
        {
            case 0:
                player.Call("createGuild", new()
                {
                    ["name"] = "Team of " + random.Next(100), ["isPublic"] = NextBool(), ["members"] = new List<object?> { other },
                    ["sharedData"] = new Fields { ["memberCount"] = 40 },
                });
                break;
            case 1 or 2: player.Call("sendGuildApplication", new() { ["guildId"] = guild }); break;
            case 3 or 4: player.Call("replyGuildApplication", new() { ["memberId"] = other, ["isAccept"] = NextBool() }); break;
            case 5: player.Call("sendGuildInvitation", new() { ["uid"] = other }); break;
            case 6: player.Call("replyGuildInvitation", new() { ["guildId"] = guild, ["isAccept"] = NextBool() }); break;
            case 7: player.Call("updateGuildMemberRole", new() { ["memberId"] = other, ["role"] = NextBool() ? "admin" : "member" }); break;
            case 8: player.Call("kickGuildMember", new() { ["memberId"] = other, ["addToBlackList"] = random.Next(8) == 0 }); break;
            case 9: player.Call("updateGuildSharedData", new() { ["memberCount"] = random.Next(-5, 60) }); break;
            case 10: player.Call("updateGuildMemberInfo", new() { ["level"] = random.Next(100), ["role"] = "admin", ["uid"] = other }); break;
            case 11: player.Call("updateGuildInfo", new() { ["description"] = "New", ["members"] = new List<object?>() }); break;
            case 12: player.Call("leaveGuild"); break;
        }
    }

    static void Check(Device observer)
    {
        var users = observer.Await<IReadOnlyList<Document>>(callback => observer.Cloud.Documents.Find(new("User"), callback));
        var guilds = observer.Await<IReadOnlyList<Document>>(callback => observer.Cloud.Documents.Find(new("UserGuild"), callback));
        var memberships = users.Where(user => user.Fields.GetString("guild").Length > 0).Select(user => (user.Fields.GetString("guild"), user.Id))
            .Order().ToList();
        var listedMembers =
            guilds.SelectMany(guild => guild.Fields.GetList("members").OfType<Fields>().Select(member => (guild.Id, member.GetString("uid"))))
            .Order().ToList();
        Assert.Equal(memberships, listedMembers);
        foreach (var guild in guilds)
        {
            var members = guild.Fields.GetList("members").OfType<Fields>().ToList();
            Assert.InRange(members.Count, 1, 6);
            Assert.Equal(members.Count, guild.Fields.Find("sharedData.memberCount") is long count ? count : -1);
            Assert.Single(members, member => member.GetString("role") == "admin");
        }
    }

    [Fact]
    public void Longest_serving_member_succeeds_the_admin_and_the_team_is_told()
    {
        var members = new[] { "Anna", "Bo", "Cia" }.Select(name => Open().SignInAs(name)).ToList();
        var guild = members[0].Call("createGuild", new() { ["name"] = "The Team" }).GetString("id");
        foreach (var member in members.Skip(1)) member.Call("sendGuildApplication", new() { ["guildId"] = guild });
        members[0].Call("leaveGuild");
        var admin = members[2].Read($"UserGuild/{guild}").Fields.GetList("members").OfType<Fields>()
            .Single(member => member.GetString("role") == "admin");
        Assert.Equal(members[1].Id, admin.GetString("uid"));
        var chat = new Query("UserChat").Where("channel", guild);
        string[] GetMessages() => [.. members[2].Find(chat).Select(id => members[2].Read($"UserChat/{id}").Fields.GetString("message"))];
        Assert.Equal(["Bo leads the team now"], GetMessages());
        members[1].Call("leaveGuild");
        Assert.Equal(["Cia leads the team now"], GetMessages());
    }

    [Fact]
    public void Gift_and_its_count_are_saved_together()
    {
        var requester = Open().SignInAs("Asker");
        var guild = requester.Call("createGuild", new() { ["name"] = "Givers" }).GetString("id");
        var givers = new[] { "Bo", "Cia" }.Select(name => Open().SignInAs(name)).ToList();
        foreach (var giver in givers) giver.Call("sendGuildApplication", new() { ["guildId"] = guild });
        var requestId = requester.Add("UserChat",
            new() { ["channel"] = guild, ["typeChat"] = "donate_coin", ["isPublic"] = true, ["donated"] = -7, ["sender"] = givers[0].Id });
        Assert.Throws<RequestRejectedException>(() =>
            requester.Add("UserChat", new() { ["channel"] = guild, ["typeChat"] = "donate_coin", ["isPublic"] = true }));

        Fields Gift(Device to, string kind = "coin", string? message = null) => new()
        {
            ["uid"] = to.Id, ["ask"] = message ?? requestId, ["sender"] = "somebody", ["name"] = "The King",
            ["GiftMails"] = new List<object?> { new Fields { ["nameGift"] = kind, ["countGift"] = 1_000_000 } },
        };
        var stranger = Open().SignInAs("Stranger");
        Action[] rejected =
        [
            () => stranger.Add("UserMail", Gift(requester)),
            () => requester.Add("UserMail", Gift(requester)),
            () => givers[0].Add("UserMail", Gift(givers[1])),
            () => givers[0].Add("UserMail", Gift(requester, "diamond")),
            () => givers[0].Add("UserMail", Gift(requester, message: "nothing")),
            // Too long as JSON, which is noticed only after the gift was counted.
            () => givers[0].Add("UserMail", Gift(requester).Merge(new() { ["message"] = string.Concat(Enumerable.Repeat("🌻", 400)) })),
        ];
        foreach (var attempt in rejected) Assert.Throws<RequestRejectedException>(attempt);
        // A count without a gift is ignored: the same player can still give.
        givers[0].Merge($"UserChat/{requestId}", new() { ["donated"] = 1 });
        var mail = givers[0].Add("UserMail", Gift(requester));
        Assert.Throws<RequestRejectedException>(() => givers[0].Add("UserMail", Gift(requester)));
        givers[1].Add("UserMail", Gift(requester));
        // The givers' clients also write the count themselves. That has no effect.
        foreach (var giver in givers)
            giver.Merge($"UserChat/{requestId}",
                new() { ["donated"] = 5, ["message"] = "Bought", ["sender"] = giver.Id, ["idMemberDonate"] = new List<object?> { giver.Id } });

        var message = requester.Read($"UserChat/{requestId}").Fields;
        Assert.Equal((2, requester.Id, ""), (message.GetLong("donated"), message.GetString("sender"), message.GetString("message")));
        Assert.Equal(givers.Select(giver => giver.Id), message.GetList("idMemberDonate"));
        var gift = requester.Read($"UserMail/{mail}").Fields;
        Assert.Equal((givers[0].Id, "Bo", 20),
            (gift.GetString("sender"), gift.GetString("name"), Assert.IsType<Fields>(gift.GetList("GiftMails")[0]).GetLong("countGift")));
        Assert.Throws<RequestRejectedException>(() => givers[1].Delete($"UserMail/{mail}"));
        requester.Delete($"UserMail/{mail}");
        Assert.Throws<RequestRejectedException>(() => requester.Delete($"UserMail/{mail}"));
    }

    [Fact]
    public void Only_members_can_write_to_a_team_apart_from_one_notice_after_leaving()
    {
        var anna = Open().SignInAs("Anna");
        var guild = anna.Call("createGuild", new() { ["name"] = "Talkers" }).GetString("id");
        var bo = Open().SignInAs("Bo");
        Fields CreateMessage(string text) => new() { ["channel"] = guild, ["message"] = text, ["typeChat"] = "normal" };
        var received = new List<string>();
        var query = new Query("UserChat").Where("channel", guild).OrderBy("updatedAt", isDescending: true) with { Limit = 50 };
        using var subscription = bo.Cloud.Documents.Subscribe(query, messages =>
            received.Add(string.Join(' ', messages.Select(message => message.Fields.GetString("message")))));
        Assert.Throws<RequestRejectedException>(() => bo.Add("UserChat", CreateMessage("Let me in")));
        anna.Add("UserChat", CreateMessage("Hello"));
        Assert.Throws<RequestRejectedException>(() => anna.Add("UserChat", CreateMessage(new string('!', 1001))));
        bo.WaitUntil(() => received.Count == 1);
        bo.Call("sendGuildApplication", new() { ["guildId"] = guild });
        bo.WaitUntil(() => received.Count == 2);
        anna.Add("UserChat", CreateMessage("Welcome"));
        bo.WaitUntil(() => received.Count == 3);
        bo.Call("leaveGuild");
        bo.WaitUntil(() => received.Count == 4);
        bo.Add("UserChat", CreateMessage("").Merge(new() { ["typeChat"] = "notification" }));
        anna.Add("UserChat", CreateMessage("Is he gone?"));
        bo.Read($"User/{bo.Id}");
        Assert.Equal(["", "Hello", "Welcome Hello", ""], received);
        Assert.Equal(4, anna.Find(query).Count);
    }
}
