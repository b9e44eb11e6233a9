using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>A player with a client of their own making, who tries whatever must not be.</summary>
sealed class Rogue
{
    readonly Game game = new();
    readonly ICloud cloud;
    readonly Books books;
    readonly Random random;

    public Rogue(Func<DeviceKey, ClientCloud> open, Random random, Books books)
    {
        (this.books, this.random) = (books, random);
        cloud = open(new());
        cloud.Accounts.SignInAnonymously(answer =>
            Write($"User/{answer.Value?.Id}", new() { ["displayName"] = "<size=900>Rogue</size>" }, mayBe: true));
    }

    public void Step() => game.Step(0);

    /// <param name="victim">Somebody's id.</param>
    public void Try(string victim, string guild)
    {
        if (cloud.Accounts.User is not { } me || victim.Length == 0 || me.Id == victim) return;
        var long_ = new string('x', 5000);
        switch (random.Next(14))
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
        }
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
