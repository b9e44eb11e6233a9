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
}
