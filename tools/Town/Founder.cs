using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;
using Trillium.SocialScreens;

namespace Trillium.Tools;

/// <summary>A simulated player with the complete game, who founds a team. Neighbours, the cloud's own simulated players, must join and write
/// there.</summary>
sealed class Founder : IDisposable
{
    const int Level = 34, Coins = 1000;

    /// <summary>Maximum time until a neighbour writes in the founder's team.</summary>
    static readonly TimeSpan maxTimeToFirstMessage = TimeSpan.FromHours(1);

    /// <summary>Maximum time until a neighbour requests coins, which happens about once a day.</summary>
    static readonly TimeSpan maxTimeToFirstRequest = TimeSpan.FromDays(2);

    readonly FreshGame fresh = new();
    readonly CloudHost host;
    readonly AuditLog log;
    readonly HashSet<string> chatMessages = [], giftRequests = [], neighbours = [];
    readonly DateTimeOffset start;
    DateTimeOffset? firstMessageTime;

    public Founder(ManualClock clock, AuditLog log)
    {
        (this.log, start) = (log, clock.GetUtcNow());
        host = new(new SqliteDatabase(), new() { MaxNeighbours = 400, Region = "SE" }, clock, log.Errors.Add);
        fresh.Game.Time = clock;
        fresh.Game.Register<ICloud>(new LocalCloud(host));
        ChatListener.I.OnGetPublicMessages += (_, messages) => OnMessages(messages);
        GameData.SetLevel(Level - 1);
        Stock.Coins.Set(Coins);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        AutoLogin.Start();
        RunFor(4);
        RunInGame(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Ada", ["country"] = "SE" }), 1);
        RunInGame(() =>
            SocialGuildManager.I.CreateGuild(new() { ["name"] = "Ada's own", ["isPublic"] = true, ["badgeId"] = "1", ["levelRequire"] = "21" }),
            4);
    }

    /// <summary>Lets the cloud do its work, and then runs the game for this many seconds.</summary>
    public void RunFor(float seconds)
    {
        host.Work();
        fresh.Input.Wait(seconds);
    }

    /// <summary>Checks what the founder has received, and tests her removal from a team. Returns a summary.</summary>
    public string Finish()
    {
        Expect(firstMessageTime - start < maxTimeToFirstMessage, "No neighbour has written to a founder in time");
        Expect(giftRequests.Count > 0 || fresh.Game.Time.GetUtcNow() - start < maxTimeToFirstRequest, "No neighbour has asked a founder for coins");
        Expect(Evaluate(() => OwnTeam.I.Members.Count) > 1, "A founder sees no other members in her team");
        var summary = $"A founder received {chatMessages.Count} messages and {giftRequests.Count} requests from {neighbours.Count} neighbours, "
            + $"the first after {(firstMessageTime - start)?.TotalMinutes:0} minutes";
        RunInGame(SocialPopUpManager.HideAllPopUp, 1);
        RunInGame(() => SocialGuildManager.I.LeaveGuild(), 4);
        TestKick();
        return summary;
    }

    public void Dispose()
    {
        fresh.Dispose();
        host.Dispose();
    }

    void TestKick()
    {
        var (teamId, admin) = ("", Evaluate(() => new LocalCloud(host)));
        RunInGame(() => admin.SignInAnonymously(_ =>
            admin.Call("createGuild", new() { ["name"] = "The Others" }, answer => teamId = answer.Value!.GetString("id"))),
            2);
        RunInGame(() => GuildManager.I.GetInfo(teamId, answer => SocialGuildManager.I.ApplyToGuild(answer.Value!)), 4);
        Expect(Evaluate(() => SocialAccountData.GuildId) == teamId, "A founder could not join another team");
        RunInGame(() => admin.Call("kickGuildMember", new() { ["memberId"] = SocialAccountData.UserID }, _ => { }), 4);
        Expect(Evaluate(() => OwnTeam.I.Info is null && StateManager.I.ShowingPopups.OfType<SocialPopUpNotice>().Any(notice =>
            notice.FindAll<Label>().Any(label => label.Text.Contains("The Others", StringComparison.Ordinal)))),
                "A player who was removed from a team was not notified");
    }

    void OnMessages(IReadOnlyList<ChatMessage> messages)
    {
        foreach (var message in messages.Where(message => Ids.IsNeighbour(message.Sender) && message.TypeChat != "notification"))
        {
            neighbours.Add(message.Sender);
            firstMessageTime ??= message.Created.Time;
            (message.TypeChat == "normal" ? chatMessages : giftRequests).Add(message.Id);
        }
    }

    T Evaluate<T>(Func<T> getValue)
    {
        T value = default!;
        RunInGame(() => value = getValue(), InputSimulator.FrameSeconds);
        return value;
    }

    /// <summary>Runs the action in a frame of this game. Outside a frame, Game.Current may be another player's game.</summary>
    void RunInGame(Action action, float seconds)
    {
        fresh.Game.Post(action);
        RunFor(seconds);
    }

    void Expect(bool condition, string error)
    {
        if (!condition) log.Errors.Add(error);
    }
}
