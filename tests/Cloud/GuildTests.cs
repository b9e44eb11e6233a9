using Trillium.Cloud;

namespace Trillium.Tests;

public class GuildTests : CloudTest
{
    protected override CloudSettings Settings => new() { MostMembers = 6 };

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Whatever_players_do_teams_and_members_agree(int seed)
    {
        var random = new Random(seed);
        var players = Enumerable.Range(0, 14).Select(i => Open().Named($"Player {i}")).ToList();
        var judge = Open().Named("Judge");
        var (done, refused) = (0, 0);
        for (var step = 0; step < 500; step++)
        {
            var player = players[random.Next(players.Count)];
            var other = players[random.Next(players.Count)].Id;
            var guilds = judge.Find(new("UserGuild"));
            var guild = guilds.Count == 0 ? "none" : guilds[random.Next(guilds.Count)];
            try
            {
                Act(random, player, other, guild);
                done++;
            }
            catch (Refusal)
            {
                refused++;
            }
            Check(judge);
        }
        Assert.True(done > 100 && refused > 100, $"{done} done, {refused} refused");
    }

    static void Act(Random random, Device player, string other, string guild)
    {
        bool Toss() => random.Next(2) == 0;
        switch (random.Next(13))
        {
            case 0:
                player.Call("createGuild", new()
                {
                    ["name"] = "Team of " + random.Next(100), ["isPublic"] = Toss(), ["members"] = new List<object?> { other },
                    ["sharedData"] = new Fields { ["memberCount"] = 40 },
                });
                break;
            case 1 or 2: player.Call("sendGuildApplication", new() { ["guildId"] = guild }); break;
            case 3 or 4: player.Call("replyGuildApplication", new() { ["memberId"] = other, ["isAccept"] = Toss() }); break;
            case 5: player.Call("sendGuildInvitation", new() { ["uid"] = other }); break;
            case 6: player.Call("replyGuildInvitation", new() { ["guildId"] = guild, ["isAccept"] = Toss() }); break;
            case 7: player.Call("updateGuildMemberRole", new() { ["memberId"] = other, ["role"] = Toss() ? "admin" : "member" }); break;
            case 8: player.Call("kickGuildMember", new() { ["memberId"] = other, ["addToBlackList"] = random.Next(8) == 0 }); break;
            case 9: player.Call("updateGuildSharedData", new() { ["memberCount"] = random.Next(-5, 60) }); break;
            case 10: player.Call("updateGuildMemberInfo", new() { ["level"] = random.Next(100), ["role"] = "admin", ["uid"] = other }); break;
            case 11: player.Call("updateGuildInfo", new() { ["description"] = "New", ["members"] = new List<object?>() }); break;
            case 12: player.Call("leaveGuild"); break;
        }
    }

    static void Check(Device judge)
    {
        var users = judge.Get<IReadOnlyList<Document>>(answer => judge.Cloud.Documents.Find(new("User"), answer));
        var guilds = judge.Get<IReadOnlyList<Document>>(answer => judge.Cloud.Documents.Find(new("UserGuild"), answer));
        var belonging = users.Where(user => user.Fields.Text("guild").Length > 0).Select(user => (user.Fields.Text("guild"), user.Id)).Order()
            .ToList();
        var listed = guilds.SelectMany(guild => guild.Fields.List("members").OfType<Fields>().Select(member => (guild.Id, member.Text("uid"))))
            .Order().ToList();
        Assert.Equal(belonging, listed);
        foreach (var guild in guilds)
        {
            var members = guild.Fields.List("members").OfType<Fields>().ToList();
            Assert.InRange(members.Count, 1, 6);
            Assert.Equal(members.Count, guild.Fields.Find("sharedData.memberCount") is long count ? count : -1);
            Assert.Single(members, member => member.Text("role") == "admin");
        }
    }

    [Fact]
    public void A_head_who_goes_is_followed_by_who_has_been_there_longest()
    {
        var members = new[] { "Anna", "Bo", "Cia" }.Select(name => Open().Named(name)).ToList();
        var guild = members[0].Call("createGuild", new() { ["name"] = "The Team" }).Text("id");
        foreach (var member in members.Skip(1)) member.Call("sendGuildApplication", new() { ["guildId"] = guild });
        members[0].Call("leaveGuild");
        var head = members[2].Read($"UserGuild/{guild}").Fields.List("members").OfType<Fields>().Single(member => member.Text("role") == "admin");
        Assert.Equal(members[1].Id, head.Text("uid"));
    }

    [Fact]
    public void A_gift_and_its_count_are_booked_together_or_not_at_all()
    {
        var asker = Open().Named("Asker");
        var guild = asker.Call("createGuild", new() { ["name"] = "Givers" }).Text("id");
        var givers = new[] { "Bo", "Cia" }.Select(name => Open().Named(name)).ToList();
        foreach (var giver in givers) giver.Call("sendGuildApplication", new() { ["guildId"] = guild });
        var ask = asker.Add("UserChat",
            new() { ["channel"] = guild, ["typeChat"] = "donate_coin", ["isPublic"] = true, ["donated"] = -7, ["sender"] = givers[0].Id });
        Assert.Throws<Refusal>(() => asker.Add("UserChat", new() { ["channel"] = guild, ["typeChat"] = "donate_coin", ["isPublic"] = true }));

        Fields Gift(Device to, string kind = "coin", string? message = null) => new()
        {
            ["uid"] = to.Id, ["ask"] = message ?? ask, ["sender"] = "somebody", ["name"] = "The King",
            ["GiftMails"] = new List<object?> { new Fields { ["nameGift"] = kind, ["countGift"] = 1_000_000 } },
        };
        var stranger = Open().Named("Stranger");
        Action[] refused =
        [
            () => stranger.Add("UserMail", Gift(asker)),
            () => asker.Add("UserMail", Gift(asker)),
            () => givers[0].Add("UserMail", Gift(givers[1])),
            () => givers[0].Add("UserMail", Gift(asker, "diamond")),
            () => givers[0].Add("UserMail", Gift(asker, message: "nothing")),
            // Refused only when the gift is counted already.
            () => givers[0].Add("UserMail", Gift(asker).Merge(new() { ["note"] = new string('!', 5000) })),
        ];
        foreach (var attempt in refused) Assert.Throws<Refusal>(attempt);
        // A count without a gift: the one who said so may still give.
        givers[0].Merge($"UserChat/{ask}", new() { ["donated"] = 1 });
        var mail = givers[0].Add("UserMail", Gift(asker));
        Assert.Throws<Refusal>(() => givers[0].Add("UserMail", Gift(asker)));
        givers[1].Add("UserMail", Gift(asker));
        // What the givers' clients write back changes nothing any more.
        foreach (var giver in givers)
            giver.Merge($"UserChat/{ask}",
                new() { ["donated"] = 5, ["message"] = "Bought", ["sender"] = giver.Id, ["idMemberDonate"] = new List<object?> { giver.Id } });

        var message = asker.Read($"UserChat/{ask}").Fields;
        Assert.Equal((2, asker.Id, ""), (message.Whole("donated"), message.Text("sender"), message.Text("message")));
        Assert.Equal(givers.Select(giver => giver.Id), message.List("idMemberDonate"));
        var gift = asker.Read($"UserMail/{mail}").Fields;
        Assert.Equal((givers[0].Id, "Bo", 20),
            (gift.Text("sender"), gift.Text("name"), Assert.IsType<Fields>(gift.List("GiftMails")[0]).Whole("countGift")));
        Assert.Throws<Refusal>(() => givers[1].Delete($"UserMail/{mail}"));
        asker.Delete($"UserMail/{mail}");
        Assert.Throws<Refusal>(() => asker.Delete($"UserMail/{mail}"));
    }

    [Fact]
    public void A_team_hears_its_members_alone_and_one_farewell()
    {
        var anna = Open().Named("Anna");
        var guild = anna.Call("createGuild", new() { ["name"] = "Talkers" }).Text("id");
        var bo = Open().Named("Bo");
        Fields Say(string text) => new() { ["channel"] = guild, ["message"] = text, ["typeChat"] = "normal" };
        var heard = new List<string>();
        var query = new Query("UserChat").Where("channel", guild).OrderBy("updatedAt", isDescending: true) with { Limit = 50 };
        using var listening = bo.Cloud.Documents.Listen(query, messages =>
            heard.Add(string.Join(' ', messages.Select(message => message.Fields.Text("message")))));
        Assert.Throws<Refusal>(() => bo.Add("UserChat", Say("Let me in")));
        anna.Add("UserChat", Say("Hello"));
        Assert.Throws<Refusal>(() => anna.Add("UserChat", Say(new string('!', 1001))));
        bo.Until(() => heard.Count == 1);
        bo.Call("sendGuildApplication", new() { ["guildId"] = guild });
        bo.Until(() => heard.Count == 2);
        anna.Add("UserChat", Say("Welcome"));
        bo.Until(() => heard.Count == 3);
        bo.Call("leaveGuild");
        bo.Until(() => heard.Count == 4);
        bo.Add("UserChat", Say("").Merge(new() { ["typeChat"] = "notification" }));
        anna.Add("UserChat", Say("Is he gone?"));
        bo.Read($"User/{bo.Id}");
        Assert.Equal(["", "Hello", "Welcome Hello", ""], heard);
        Assert.Equal(4, anna.Find(query).Count);
    }
}
