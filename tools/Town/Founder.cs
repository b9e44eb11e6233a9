using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;
using Trillium.SocialScreens;

namespace Trillium.Tools;

/// <summary>Somebody who plays alone on a machine, with the whole game before her, founds a team on her first day and looks in now and then. She
/// counts what neighbours say and ask there, and in the end is sent away from another team.</summary>
sealed class Founder : IDisposable
{
    const int Level = 34, Coins = 1000;

    /// <summary>So long a founder sits alone at the most; here time passes in steps of a quarter of an hour.</summary>
    static readonly TimeSpan longestAlone = TimeSpan.FromHours(1);

    readonly FreshGame fresh = new();
    readonly CloudHost host;
    readonly Books books;
    readonly HashSet<string> lines = [], asks = [], neighbours = [];
    readonly DateTimeOffset start;
    DateTimeOffset? first;

    public Founder(HandClock clock, Books books)
    {
        (this.books, start) = (books, clock.GetUtcNow());
        host = new(new SqliteDatabase(), new() { Neighbours = 400, Region = "SE" }, clock, books.Wrong.Add);
        fresh.Game.Time = clock;
        fresh.Game.Register<ICloud>(new LocalCloud(host));
        ChatListener.I.OnGetPublicMessages += (_, messages) => Hear(messages);
        GameData.SetLevel(Level - 1);
        Stock.Coins.Set(Coins);
        StateManager.I.Begin("Home", enters: true);
        AutoLogin.Start();
        Live(4);
        Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Ada", ["country"] = "SE" }), 1);
        Do(() => SocialGuildManager.I.CreateGuild(new() { ["name"] = "Ada's own", ["isPublic"] = true, ["badgeId"] = "1", ["levelRequire"] = "21" }),
            4);
    }

    public void Live(float seconds)
    {
        host.Work();
        fresh.Hand.Wait(seconds);
    }

    /// <summary>What she has met; ends with her being sent away from a team, of which she has to be told.</summary>
    public string End()
    {
        Expect(first - start < longestAlone, "A founder sat alone");
        Expect(asks.Count > 0, "Nobody asked a founder for anything");
        Expect(See(() => SocialGuildManager.I.Members.Count) > 1, "A founder sees nobody in her team");
        var met = $"A founder met {lines.Count} lines and {asks.Count} asks of {neighbours.Count} neighbours, "
            + $"the first after {(first - start)?.TotalMinutes:0} minutes";
        Do(SocialPopUpManager.HideAllPopUp, 1);
        Do(() => SocialGuildManager.I.LeaveGuild(), 4);
        BeSentAway();
        return met;
    }

    public void Dispose()
    {
        fresh.Dispose();
        host.Dispose();
    }

    void BeSentAway()
    {
        var (guild, head) = ("", See(() => new LocalCloud(host)));
        Do(() => head.SignInAnonymously(_ => head.Call("createGuild", new() { ["name"] = "The Others" }, answer => guild = answer.Value!.Text("id"))),
            2);
        Do(() => GuildManager.I.GetInfo(guild, answer => SocialGuildManager.I.ApplyToGuild(answer.Value!)), 4);
        Expect(See(() => SocialAccountData.GuildId) == guild, "A founder could not join another team");
        Do(() => head.Call("kickGuildMember", new() { ["memberId"] = SocialAccountData.UserID }, _ => { }), 4);
        Expect(See(() => SocialGuildManager.I.Team is null && StateManager.I.ShowingPopups.OfType<SocialPopUpNotice>().Any(notice =>
            notice.FindAll<Label>().Any(label => label.Text.Contains("The Others", StringComparison.Ordinal)))),
                "Who was sent away from a team was not told");
    }

    void Hear(IReadOnlyList<ChatMessage> messages)
    {
        foreach (var message in messages.Where(message => Ids.IsNeighbour(message.Sender)))
        {
            neighbours.Add(message.Sender);
            first ??= message.Created.Date;
            (message.TypeChat == "normal" ? lines : asks).Add(message.Id);
        }
    }

    T See<T>(Func<T> look)
    {
        T seen = default!;
        Do(() => seen = look(), Hand.Frame);
        return seen;
    }

    /// <summary>What is asked of the game has to be asked within its own frames, for it is not the only one here.</summary>
    void Do(Action act, float seconds)
    {
        fresh.Game.Post(act);
        Live(seconds);
    }

    void Expect(bool holds, string otherwise)
    {
        if (!holds) books.Wrong.Add(otherwise);
    }
}
