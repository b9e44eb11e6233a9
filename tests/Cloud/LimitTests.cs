using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>How often, how long and from when on players may do something.</summary>
public sealed class LimitTests : CloudTest
{
    readonly HandClock clock = new();

    protected override CloudSettings Settings => new() { MostGifts = 2, MostMessages = 5, MostMembers = 4 };
    protected override TimeProvider Time => clock;

    static string Found(Device head, bool isPublic = true) =>
        head.Call("createGuild", new() { ["name"] = "The Team", ["isPublic"] = isPublic, ["levelRequire"] = "20" }).Text("id");

    static void Join(Device player, string guild) => player.Call("sendGuildApplication", new() { ["guildId"] = guild });

    [Fact]
    public void An_ask_takes_so_many_gifts_for_so_long_and_the_next_one_has_to_wait()
    {
        var asker = Open().Named("Asker");
        var guild = Found(asker);
        List<Device> givers = [.. new[] { "Bo", "Cia", "Dag" }.Select(name => Open().Named(name))];
        foreach (var giver in givers) Join(giver, guild);
        string Ask() => asker.Add("UserChat", new()
        {
            ["channel"] = guild, ["typeChat"] = "donate_live", ["isPublic"] = true, ["ttl"] = Stamp.Of(clock.Date + TimeSpan.FromHours(1)),
        });
        void Give(Device giver, string ask) => giver.Add("UserMail", new()
        {
            ["uid"] = asker.Id, ["ask"] = ask, ["GiftMails"] = new List<object?> { new Fields { ["nameGift"] = "live" } },
        });

        var first = Ask();
        Give(givers[0], first);
        Give(givers[1], first);
        Assert.Throws<Refusal>(() => Give(givers[2], first));
        clock.Pass(TimeSpan.FromHours(3.9));
        Assert.Throws<Refusal>(Ask);
        clock.Pass(TimeSpan.FromHours(0.1));
        var second = Ask();
        clock.Pass(TimeSpan.FromHours(1));
        Assert.Throws<Refusal>(() => Give(givers[0], second));
    }

    [Fact]
    public void Nobody_gets_into_a_team_that_does_not_want_them()
    {
        var (head, other) = (Open().Named("Head"), Open().Named("Other"));
        var (open, closed) = (Found(head), Found(other, isPublic: false));
        var (low, high) = (Open().Named("Low"), Open().Named("High"));
        foreach (var (player, level) in new[] { (low, 19), (high, 20) })
            player.Call("pushLeaderboardData", new() { ["leaderboardId"] = Boards.Players, ["value"] = level });
        Assert.Throws<Refusal>(() => Join(low, open));
        Assert.Throws<Refusal>(() => high.Call("replyGuildInvitation", new() { ["guildId"] = closed, ["isAccept"] = true }));
        Join(high, open);
        head.Call("kickGuildMember", new() { ["memberId"] = high.Id, ["addToBlackList"] = true });
        Assert.Throws<Refusal>(() => Join(high, open));
    }

    [Fact]
    public void Who_has_left_says_so_at_once_or_not_at_all()
    {
        var (head, guest) = (Open().Named("Head"), Open().Named("Guest"));
        var guild = Found(head);
        Join(guest, guild);
        guest.Call("leaveGuild");
        clock.Pass(TimeSpan.FromMinutes(2));
        Assert.Throws<Refusal>(() => guest.Add("UserChat", new() { ["channel"] = guild, ["typeChat"] = "notification" }));
    }

    [Fact]
    public void A_full_team_takes_nobody_though_they_applied_while_there_was_room()
    {
        var head = Open().Named("Head");
        var guild = Found(head, isPublic: false);
        List<Device> players = [.. new[] { "Bo", "Cia", "Dag", "Eva" }.Select(name => Open().Named(name))];
        foreach (var player in players) Join(player, guild);
        void Admit(Device player) => head.Call("replyGuildApplication", new() { ["memberId"] = player.Id, ["isAccept"] = true });
        players[..3].ForEach(Admit);
        Assert.Throws<Refusal>(() => Admit(players[3]));
    }

    [Fact]
    public void Nobody_fills_the_disk_with_talk()
    {
        var (head, guest) = (Open().Named("Head"), Open().Named("Guest"));
        var guild = Found(head);
        Join(guest, guild);
        void Say(Device player) => player.Add("UserChat", new() { ["channel"] = guild, ["message"] = "Hello" });
        for (var i = 0; i < 5; i++) Say(guest);
        Assert.Throws<Refusal>(() => Say(guest));
        Say(head);
        clock.Pass(TimeSpan.FromDays(7.1));
        // The cloud throws away what has had its time.
        guest.Until(() => Record.Exception(() => Say(guest)) is null);
    }

    [Fact]
    public void Nobody_fills_the_mail_box_of_another()
    {
        var (anna, eve) = (Open().Named("Anna"), Open().Named("Eve"));
        string Write() => eve.Add("UserMail", new() { ["uid"] = anna.Id, ["message"] = "Hello" });
        var mails = Enumerable.Range(0, 3).Select(_ => Write()).ToList();
        Assert.Throws<Refusal>(Write);
        anna.Delete($"UserMail/{mails[0]}");
        Write();
    }
}
