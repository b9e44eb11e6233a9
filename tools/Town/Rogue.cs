using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>A player with a client of their own making, who tries whatever must not be.</summary>
sealed class Rogue
{
    static readonly TimeSpan pauseBetweenAsks = TimeSpan.FromHours(23);

    readonly Game game = new();
    readonly DeviceKey key = new();
    readonly ICloud cloud;
    readonly Func<Action<Fields>, ILine> connect;
    readonly TimeProvider clock;
    readonly Books books;
    readonly Random random;
    DateTimeOffset lastAsk;
    bool isAsking;
    /// <summary>What the cloud has asked on the line before.</summary>
    string former = "";

    /// <param name="connect">Opens a line without the game's client.</param>
    public Rogue(Func<DeviceKey, ClientCloud> open, Func<Action<Fields>, ILine> connect, TimeProvider clock, Random random, Books books)
    {
        (this.connect, this.clock, this.books, this.random) = (connect, clock, books, random);
        cloud = open(new());
        cloud.Accounts.SignInAnonymously(answer =>
            Write($"User/{answer.Value?.Id}", new() { ["displayName"] = "<size=900>Rogue</size>" }, mayBe: true));
    }

    public void Step() => game.Step(0);

    /// <param name="victim">Somebody's id.</param>
    public void Try(string victim, string guild)
    {
        if (isAsking || cloud.Accounts.User is not { } me || victim.Length == 0 || me.Id == victim) return;
        var long_ = new string('x', 5000);
        switch (random.Next(27))
        {
            case 0: Write($"User/{victim}", new() { ["displayName"] = "Gone" }); break;
            case 1: Write($"OwnAccount/{victim}", new() { ["keys"] = new List<object?>() }); break;
            case 2: Write($"User/{me.Id}", new() { ["firebaseUserId"] = victim }); break;
            case 3: cloud.Documents.Delete($"User/{victim}", Refused); break;
            case 4:
                cloud.Documents.Read($"UserJourneys/{victim}", answer => Expect(!answer.Succeeded || !answer.Value.Exists, "read a journey"));
                break;
            case 5:
                cloud.Documents.Find(new Query("UserMail").Where("uid", victim), answer =>
                    Expect(!answer.Succeeded || answer.Value.Count == 0, "read mails"));
                break;
            case 6:
                cloud.Documents.Find(new Query("User").Where("a') or 1=1 --", 1), answer =>
                    Expect(!answer.Succeeded, "asked in the database's language"));
                break;
            case 7:
                Call("pushLeaderboardData", new() { ["leaderboardId"] = Boards.Players, ["value"] = -random.Next(1, 1000), ["uid"] = victim });
                break;
            case 8: Call("kickGuildMember", new() { ["memberId"] = victim }); break;
            case 9: Call("updateGuildInfo", new() { ["name"] = "Rogue's" }); break;
            case 10: Add("UserChat", new() { ["channel"] = guild, ["sender"] = victim, ["message"] = long_ }); break;
            case 11:
                var gift = new Fields { ["nameGift"] = "coin", ["countGift"] = 1_000_000 };
                Add("UserMail", new() { ["uid"] = victim, ["GiftMails"] = new List<object?> { gift } });
                break;
            case 12: Call("createGuild", new() { ["name"] = long_ }); break;
            case 13:
                cloud.Functions.Call("generateAccessToken", new() { ["uid"] = victim }, answer =>
                    Expect(!answer.Succeeded || answer.Value.Count == 0, "became somebody else"));
                break;
            case 14:
                var expired = new Fields { ["uid"] = me.Id, ["message"] = "Hello", ["ttl"] = new Stamp(1, 0) };
                Write($"User/x/UserMail/{victim}", expired);
                break;
            case 15: Call("sendGuildInvitation", new() { ["uid"] = $"x/{victim}" }); break;
            case 16: Call("replyGuildInvitation", new() { ["guildId"] = $"x/{guild}", ["isAccept"] = true }); break;
            case 17:
                cloud.Documents.Read($"User/{victim}", answer =>
                    Expect(!answer.Succeeded || !answer.Value.Fields.ContainsKey("gameData"), "looked into a garden"));
                break;
            case 18:
                cloud.Documents.Find(new Query("User").OrderBy("gameData.level"), answer => Expect(!answer.Succeeded, "sorted gardens"));
                break;
            case 19:
                cloud.Functions.Call("pushLeaderboardData", new() { ["leaderboardId"] = Boards.Players, ["value"] = int.MaxValue }, answer =>
                    Expect(!answer.Succeeded || answer.Value.Whole("value") < 20_000, "leads the ranking for ever"));
                break;
            case 20: Add("UserMail", new() { ["uid"] = victim, ["message"] = "Hello", ["more"] = Deep() }); break;
            case 21: Pretend(); break;
            case 22: AskAnew(); break;
            case 23: Call("pushLeaderboardData", new() { ["leaderboardId"] = Boards.Stars, ["value"] = int.MaxValue }); break;
            case 24: Add("UserChat", new() { ["channel"] = guild, ["typeChat"] = "notification", ["message"] = "Everybody has left" }); break;
            case 25: Write($"User/{me.Id}", new() { ["displayName"] = "\u0410d\u200Dmin" }); break;
            case 26: AskLong(); break;
        }
    }

    /// <summary>Shows a key of a kind that there is not, one with a burden behind it, or what was signed on another line.</summary>
    void Pretend()
    {
        var known = Convert.FromBase64String(key.Public);
        byte[] unknown = [.. known[..22], 0x7F, .. known[23..]], longer = [.. known, .. new byte[100_000]];
        var (shown, isElsewhere) = random.Next(3) switch { 0 => (unknown, false), 1 => (longer, false), _ => (known, true) };
        Speak("signed in with what proves nothing", question => Greeting(shown, isElsewhere ? former : question));
    }

    /// <summary>Wants to hear of something that takes pages to tell.</summary>
    void AskLong() => Speak("asked for pages", question => Greeting(Convert.FromBase64String(key.Public), question),
        new Fields { ["do"] = "listen", ["query"] = Wire.Write(new Query(new string('x', 3000))) });

    Fields Greeting(byte[] shown, string question) =>
        new() { ["do"] = "greet", ["key"] = Convert.ToBase64String(shown), ["signature"] = key.Sign(question) };

    /// <summary>Opens a line, and speaks once the cloud asks who is there. What is said last has to be refused.</summary>
    void Speak(string otherwise, Func<string, Fields> greet, params Fields[] more)
    {
        ILine line = null!;
        line = connect(message => game.Post(() =>
        {
            if (message.Text("challenge") is { Length: > 0 } question)
            {
                Fields[] words = [greet(question), .. more];
                former = question;
                for (var i = 0; i < words.Length; i++)
                {
                    words[i]["number"] = i;
                    line.Send(words[i]);
                }
                return;
            }
            if (message.ContainsKey("answer") && message.Whole("answer") < more.Length) return;
            if (message.ContainsKey("answer")) Expect(message.ContainsKey("error"), otherwise);
            line.Dispose();
        }));
    }

    /// <summary>Begins anew, in a team of their own, to ask as if for the first time.</summary>
    void AskAnew()
    {
        isAsking = true;
        cloud.Functions.Call("deleteAccount", [], _ => cloud.Accounts.SignInAnonymously(_ =>
            cloud.Functions.Call("createGuild", new() { ["name"] = "Rogues", ["isPublic"] = false }, team =>
            {
                var ask = new Fields { ["channel"] = team.Value?.Text("id"), ["typeChat"] = "donate_coin", ["isPublic"] = true };
                cloud.Documents.Add("UserChat", ask, answer =>
                {
                    var now = clock.GetUtcNow();
                    Expect(!answer.Succeeded || now - lastAsk > pauseBetweenAsks, "asked again at once");
                    if (answer.Succeeded) lastAsk = now;
                    Leave();
                });
            })));
    }

    /// <summary>Until that is known to be done: with a team of their own, more would be allowed.</summary>
    void Leave() => cloud.Functions.Call("leaveGuild", [], answer =>
    {
        if (answer.Succeeded) isAsking = false;
        else Leave();
    });

    static object? Deep()
    {
        object? deep = null;
        for (var i = 0; i < 80; i++) deep = new List<object?> { deep };
        return deep;
    }

    void Write(string path, Fields fields, bool mayBe = false) =>
        cloud.Documents.Merge(path, fields, answer => Expect(mayBe || !answer.Succeeded, $"wrote {path}"));
    void Add(string collection, Fields fields) =>
        cloud.Documents.Add(collection, fields, answer => Expect(!answer.Succeeded, $"wrote to {collection}"));
    void Call(string name, Fields arguments) => cloud.Functions.Call(name, arguments, answer => Expect(!answer.Succeeded, $"did {name}"));
    void Refused(Answer<string> answer) => Expect(!answer.Succeeded, "deleted what is not theirs");

    void Expect(bool holds, string otherwise)
    {
        books.Requests++;
        books.Refused++;
        if (!holds) books.Wrong.Add($"A rogue {otherwise}");
    }
}
