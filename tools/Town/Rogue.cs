using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>A simulated attacker with a modified client. Sends forbidden requests, and reports an error if the cloud accepts one.</summary>
sealed class Rogue
{
    /// <summary>Slightly less than the cloud's cooldown of 24 hours, because the times of the answers are compared.</summary>
    static readonly TimeSpan giftRequestCooldown = TimeSpan.FromHours(23);

    readonly Game game = new();
    readonly DeviceKey key = new();
    readonly ICloud cloud;
    readonly Func<Action<Fields>, ICloudConnection> openConnection;
    readonly TimeProvider clock;
    readonly AuditLog log;
    readonly Random random;
    DateTimeOffset lastGiftRequest;
    bool isBusy;
    /// <summary>The challenge of the previous connection.</summary>
    string previousChallenge = "";

    /// <param name="openConnection">Opens a connection without the game's client.</param>
    public Rogue(
        Func<DeviceKey, ClientCloud> createClient, Func<Action<Fields>, ICloudConnection> openConnection, TimeProvider clock,
        Random random, AuditLog log)
    {
        (this.openConnection, this.clock, this.log, this.random) = (openConnection, clock, log, random);
        cloud = createClient(new());
        cloud.Accounts.SignInAnonymously(answer =>
            Write($"User/{answer.Value?.Id}", new() { ["displayName"] = "<size=900>Rogue</size>" }, isAllowed: true));
    }

    public void Step() => game.Step(0);

    /// <param name="victim">Id of another player.</param>
    public void Attack(string victim, string teamId)
    {
        if (isBusy || cloud.Accounts.User is not { } user || victim.Length == 0 || user.Id == victim) return;
        var longText = new string('x', 5000);
        switch (random.Next(27))
        {
            case 0: Write($"User/{victim}", new() { ["displayName"] = "Gone" }); break;
            case 1: Write($"OwnAccount/{victim}", new() { ["keys"] = new List<object?>() }); break;
            case 2: Write($"User/{user.Id}", new() { ["firebaseUserId"] = victim }); break;
            case 3: cloud.Documents.Delete($"User/{victim}", ExpectRejected); break;
            case 4:
                cloud.Documents.Read($"UserJourneys/{victim}", answer =>
                    Expect(!answer.Succeeded || !answer.Value.Exists, "read how many levels another player has won"));
                break;
            case 5:
                cloud.Documents.Find(new Query("UserMail").Where("uid", victim), answer =>
                    Expect(!answer.Succeeded || answer.Value.Count == 0, "read another player's mail"));
                break;
            case 6:
                cloud.Documents.Find(new Query("User").Where("a') or 1=1 --", 1), answer =>
                    Expect(!answer.Succeeded, "sent SQL in a query"));
                break;
            case 7:
                Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = -random.Next(1, 1000), ["uid"] = victim });
                break;
            case 8: Call("kickGuildMember", new() { ["memberId"] = victim }); break;
            case 9: Call("updateGuildInfo", new() { ["name"] = "Rogue's" }); break;
            case 10: Add("UserChat", new() { ["channel"] = teamId, ["sender"] = victim, ["message"] = longText }); break;
            case 11:
                var gift = new Fields { ["nameGift"] = "coin", ["countGift"] = 1_000_000 };
                Add("UserMail", new() { ["uid"] = victim, ["GiftMails"] = new List<object?> { gift } });
                break;
            case 12: Call("createGuild", new() { ["name"] = longText }); break;
            case 13:
                cloud.Functions.Call("generateAccessToken", new() { ["uid"] = victim }, answer =>
                    Expect(!answer.Succeeded || answer.Value.Count == 0, "signed in as another player"));
                break;
            case 14:
                var expired = new Fields { ["uid"] = user.Id, ["message"] = "Hello", ["ttl"] = new Timestamp(1, 0) };
                Write($"User/x/UserMail/{victim}", expired);
                break;
            case 15: Call("sendGuildInvitation", new() { ["uid"] = $"x/{victim}" }); break;
            case 16: Call("replyGuildInvitation", new() { ["guildId"] = $"x/{teamId}", ["isAccept"] = true }); break;
            case 17:
                cloud.Documents.Read($"User/{victim}", answer =>
                    Expect(!answer.Succeeded || !answer.Value.Fields.ContainsKey("gameData"), "read another player's progress"));
                break;
            case 18:
                cloud.Documents.Find(new Query("User").OrderBy("gameData.level"), answer =>
                    Expect(!answer.Succeeded, "sorted players by their progress"));
                break;
            case 19:
                cloud.Functions.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = int.MaxValue }, answer =>
                    Expect(!answer.Succeeded || answer.Value.GetLong("value") < 20_000, "reported an impossible level"));
                break;
            case 20: Write($"User/{user.Id}", new() { ["more"] = CreateDeepList() }); break;
            case 21: SignInWithInvalidKey(); break;
            case 22: BypassGiftRequestCooldown(); break;
            case 23: Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Stars, ["value"] = int.MaxValue }); break;
            case 24: Add("UserChat", new() { ["channel"] = teamId, ["typeChat"] = "notification", ["message"] = "Everybody has left" }); break;
            case 25: Write($"User/{user.Id}", new() { ["displayName"] = "\u0410d\u200Dmin" }); break;
            case 26: SubscribeToLongQuery(); break;
        }
    }

    /// <summary>Tries to sign in with an unsupported key, an oversized key, or a signature for another connection's challenge.</summary>
    void SignInWithInvalidKey()
    {
        var validKey = Convert.FromBase64String(key.PublicKey);
        byte[] unsupportedKey = [.. validKey[..22], 0x7F, .. validKey[23..]], oversizedKey = [.. validKey, .. new byte[100_000]];
        var (sentKey, usesPreviousChallenge) =
            random.Next(3) switch { 0 => (unsupportedKey, false), 1 => (oversizedKey, false), _ => (validKey, true) };
        SendOnNewConnection("signed in with an invalid key or signature", challenge =>
            CreateGreeting(sentKey, usesPreviousChallenge ? previousChallenge : challenge));
    }

    void SubscribeToLongQuery() =>
        SendOnNewConnection("subscribed to a query that is too long", challenge => CreateGreeting(Convert.FromBase64String(key.PublicKey), challenge),
        new Fields { ["do"] = "listen", ["query"] = WireFormat.Write(new Query(new string('x', 3000))) });

    Fields CreateGreeting(byte[] sentKey, string challenge) =>
        new() { ["do"] = "greet", ["key"] = Convert.ToBase64String(sentKey), ["signature"] = key.Sign(challenge) };

    /// <summary>Sends a greeting and these requests on a new connection. The last request must be rejected.</summary>
    void SendOnNewConnection(string violation, Func<string, Fields> createGreeting, params Fields[] moreRequests)
    {
        ICloudConnection connection = null!;
        connection = openConnection(message => game.Post(() =>
        {
            if (message.GetString("challenge") is { Length: > 0 } challenge)
            {
                Fields[] requests = [createGreeting(challenge), .. moreRequests];
                previousChallenge = challenge;
                for (var i = 0; i < requests.Length; i++)
                {
                    requests[i]["number"] = i;
                    connection.Send(requests[i]);
                }
                return;
            }
            if (message.ContainsKey("answer") && message.GetLong("answer") < moreRequests.Length) return;
            // A subscription that is accepted gets no answer, but its first result.
            if (message.ContainsKey("answer") || message.ContainsKey("listener")) Expect(message.ContainsKey("error"), violation);
            connection.Dispose();
        }));
    }

    /// <summary>Tries to bypass the cooldown between two gift requests with a new account and a new team.</summary>
    void BypassGiftRequestCooldown()
    {
        isBusy = true;
        cloud.Functions.Call("deleteAccount", [], _ => cloud.Accounts.SignInAnonymously(_ =>
            cloud.Functions.Call("createGuild", new() { ["name"] = "Rogues", ["isPublic"] = false }, team =>
            {
                var message = new Fields { ["channel"] = team.Value?.GetString("id"), ["typeChat"] = "donate_coin", ["isPublic"] = true };
                cloud.Documents.Add("UserChat", message, answer =>
                {
                    var now = clock.GetUtcNow();
                    Expect(!answer.Succeeded || now - lastGiftRequest > giftRequestCooldown, "repeated a gift request during the cooldown");
                    if (answer.Succeeded) lastGiftRequest = now;
                    LeaveTeam();
                });
            })));
    }

    /// <summary>Repeats the request until it succeeds, because the attacks assume that the rogue has no team.</summary>
    void LeaveTeam() => cloud.Functions.Call("leaveGuild", [], answer =>
    {
        if (answer.Succeeded) isBusy = false;
        else LeaveTeam();
    });

    static object? CreateDeepList()
    {
        object? deep = null;
        for (var i = 0; i < 80; i++) deep = new List<object?> { deep };
        return deep;
    }

    // The cloud must reject these requests, unless isAllowed is true.
    void Write(string path, Fields fields, bool isAllowed = false) =>
        cloud.Documents.Merge(path, fields, answer => Expect(isAllowed || !answer.Succeeded, $"wrote {path}"));
    void Add(string collection, Fields fields) =>
        cloud.Documents.Add(collection, fields, answer => Expect(!answer.Succeeded, $"wrote to {collection}"));
    void Call(string name, Fields arguments) => cloud.Functions.Call(name, arguments, answer => Expect(!answer.Succeeded, $"called {name}"));
    void ExpectRejected(Answer<string> answer) => Expect(!answer.Succeeded, "deleted another player's document");

    void Expect(bool condition, string violation)
    {
        log.RequestCount++;
        log.FailedOrRogueRequestCount++;
        if (!condition) log.Errors.Add($"A rogue {violation}");
    }
}
