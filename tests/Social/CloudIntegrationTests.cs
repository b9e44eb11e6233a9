using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tests;

/// <summary>Tests the social services with several players, each with a game of their own. All games share one <see cref="CloudHost"/>.</summary>
public sealed class CloudIntegrationTests : IDisposable
{
    readonly List<string> warnings = [];
    readonly IDisposable logSubscription;
    readonly CloudHost host = new(new SqliteDatabase());

    public CloudIntegrationTests() => logSubscription = Log.Capture(warnings.Add, LogLevel.Warning);

    public void Dispose()
    {
        host.Dispose();
        logSubscription.Dispose();
    }

    [Fact]
    public void Players_can_form_a_private_team_to_chat_and_exchange_gifts()
    {
        Player anna = new(host, "anna"), bob = new(host, "bob"), eve = new(host, "eve");
        anna.Do<Fields>(onDone => GuildManager.I.Create(new() { ["name"] = "Roses", ["isPublic"] = false }, result =>
        {
            Assert.True(UserManager.I.HaveGuild);
            onDone(result);
        }));
        var team = bob.Request<IReadOnlyList<GuildInfo>>(onDone => GuildManager.I.Search("name", "Ro", 10, onDone))[0];
        Assert.Equal(("Roses", 1, false), (team.Name, team.Members.Count, team.IsPublic));
        foreach (var player in new[] { bob, eve })
        {
            player.Do<Fields>(onDone => GuildManager.I.SendApplication(team.Id, onDone));
            Assert.False(player.HasGuild);
            anna.Do<Fields>(onDone => GuildManager.I.ReplyApplication(player.Id, true, onDone));
        }
        Assert.True(bob.HasGuild);
        Assert.Equal(3, bob.Request<GuildInfo>(onDone => GuildManager.I.LoadInfo(onDone)).Members.Count);

        foreach (var player in new[] { anna, bob, eve }) player.Do(() => ChatManager.I.Listen(team.Id));
        anna.Do<string>(onDone => ChatManager.I.SendPublicMessage(new() { Channel = team.Id, Message = "hello" }, TimeSpan.FromDays(7), onDone));
        anna.Do<string>(onDone => ChatManager.I.SendPublicMessage(
            new() { Channel = team.Id, Message = "asked for coins", TypeChat = "donate_coin", IsPublic = true }, TimeSpan.FromDays(1), onDone));
        bob.WaitUntil(() => bob.Chat.Count == 2);
        var request = bob.Chat[1];
        // Bob sends two gifts and Eve one. Bob's second gift is rejected.
        var outcomes = new[] { bob, bob, eve }.Select(helper => helper.Try<string>(onDone => MailManager.I.Send(
            new(anna.Id, "donate coin") { RequestId = request.Id, GiftMails = [new("coin", 5000)] }, TimeSpan.FromDays(7), onDone)));
        Assert.Equal([true, false, true], outcomes.ToList());
        anna.WaitUntil(() => anna.Chat is [_, { Donated: 2, Donors.Length: 2 }]);

        anna.Do(() => MailManager.I.Listen(10));
        anna.WaitUntil(() => anna.Mails.Count == 2);
        Assert.All(anna.Mails, mail => Assert.Equal([new GiftMail("coin", 20)], mail.GiftMails));
        var secondAnna = new Player(host, "anna", anna.Key);
        var id = anna.Mails[0].Id;
        Assert.Equal([true, false], new[] { anna, secondAnna }
            .Select(player => player.Try<string>(onDone => MailManager.I.Delete(id, onDone))).ToList());
        Assert.Equal(2, warnings.Count);

        anna.Do<Fields>(onDone => GuildManager.I.KickMember(eve.Id, false, onDone));
        eve.Do(() => GuildManager.I.Caching.Clear());
        Assert.False(eve.Try<GuildInfo>(onDone => GuildManager.I.LoadInfo(onDone)));
        eve.WaitUntil(() => !UserManager.I.HaveGuild);
    }

    [Fact]
    public void Linked_provider_opens_the_account_on_any_device()
    {
        using var folder = new TemporaryFolder();
        var identityProvider = new TestIdentityProvider(folder.Path);
        Player anna = new(host, "anna"), otherDevice = new(host, "other");
        foreach (var player in new[] { anna, otherDevice }) player.Do(() => LoginManager.I.Providers[SignInType.Facebook] = identityProvider);
        Identity? ada = null;
        anna.Do(() => LoginManager.I.AuthToProvider(SignInType.Facebook, identity => ada = identity));
        anna.WaitUntil(() => ada is not null);
        Assert.False(anna.Request<bool>(onDone => UserManager.I.CheckUserProvider(SignInType.Facebook, ada!, onDone)));
        anna.Do(() => LoginManager.I.LinkToProvider(SignInType.Facebook, ada!));
        anna.WaitUntil(() => UserManager.I.HaveAnyProviders);

        Assert.True(otherDevice.Request<bool>(onDone => UserManager.I.CheckUserProvider(SignInType.Facebook, ada!, onDone)));
        Assert.Equal(anna.Id, otherDevice.Request<Document?>(onDone => UserManager.I.GetUserInfo(SignInType.Facebook, ada!.Subject, onDone))!.Id);
        otherDevice.Do(() => LoginManager.I.SignIn(SignInType.Facebook));
        otherDevice.WaitUntil(() => !LoginManager.IsLoggingIn);
        Assert.Equal(anna.Id, otherDevice.Id);
        Assert.Empty(warnings);
    }

    [Fact]
    public void Ranking_contains_all_players_until_they_delete_their_account()
    {
        Player[] players = [.. Enumerable.Range(1, 5).Select(number => new Player(host, $"player{number}"))];
        for (var i = 0; i < players.Length; i++)
        {
            var (player, level) = (players[i], i * 10);
            player.Do(() => LeaderboardManager.I.PushToLeaderboard(Leaderboards.Players, level));
        }
        var player1 = players[0];
        Assert.Equal(4, player1.Request<int>(onDone => LeaderboardManager.I.GetRank(Leaderboards.Players, callback: onDone)));
        var top = player1.Request<IReadOnlyList<LeaderboardRank>>(onDone => LeaderboardManager.I.GetTopRanks(Leaderboards.Players, callback: onDone));
        Assert.Equal(["player5", "player4", "player3", "player2", "player1"], top.Select(entry => entry.DisplayName));
        var around =
            player1.Request<IReadOnlyList<LeaderboardRank>>(onDone => LeaderboardManager.I.GetAroundRanks(Leaderboards.Players, 2, callback: onDone));
        Assert.Equal([3, 4], around.Select(entry => entry.CurrentRank!.Value));
        player1.Request<bool>(onDone => LeaderboardManager.I.PushToLeaderboard(Leaderboards.Players, 35, callback: success => onDone(success)));
        Assert.Equal(1, player1.Request<int>(onDone => LeaderboardManager.I.GetRank(Leaderboards.Players, callback: onDone)));

        players[4].Do(() => UserManager.I.DeleteAccount());
        players[4].WaitUntil(() => !LoginManager.IsLoggedIn);
        player1.Do(() => LeaderboardManager.I.Caching.Clear());
        Assert.Equal(0, player1.Request<int>(onDone => LeaderboardManager.I.GetRank(Leaderboards.Players, callback: onDone)));
    }

    /// <summary>A player with a game of their own. The game's services work only within its frames, so call them with Do or Request.</summary>
    sealed class Player
    {
        readonly Game game = new();
        readonly InputSimulator input;

        public Player(CloudHost host, string name, DeviceKey? key = null)
        {
            input = new(game);
            Key = key ?? new();
            game.Register<ICloud>(new LocalCloud(host, Key));
            ChatListener.I.OnGetPublicMessages += (_, messages) => Chat = messages;
            MailListener.I.OnReloaded += mails => Mails = mails;
            FirebaseManager.I.WhenInitialized(() => LoginManager.I.SignIn(SignInType.Guest, accountId: name));
            WaitUntil(() => LoginManager.IsLoggedIn && !LoginManager.IsLoggingIn);
            var isNamed = false;
            Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = name }, success => isNamed = success));
            WaitUntil(() => isNamed);
        }

        public DeviceKey Key { get; }
        public string Id => Evaluate(() => LoginManager.CurrentUser!.Id);
        public IReadOnlyList<ChatMessage> Chat { get; private set; } = [];
        public IReadOnlyList<MailMessage> Mails { get; private set; } = [];

        /// <summary>Whether the player is in a team. Reads this from the cloud each time.</summary>
        public bool HasGuild => Request<Document>(onDone => UserManager.I.LoadUser(onDone)).Fields.GetString("guild").Length > 0;

        public void Do(Action action)
        {
            game.Post(action);
            input.Wait();
        }

        public void Do<T>(Action<Action<Answer<T>>> request) => Assert.True(Try(request));
        public bool Try<T>(Action<Action<Answer<T>>> request) => Await(request).Succeeded;
        /// <summary>Returns the default value if the request fails.</summary>
        public T Request<T>(Action<Action<Answer<T>>> request) => Await(request).Value!;

        public void WaitUntil(Func<bool> condition) => Assert.True(input.WaitUntil(() => Evaluate(condition)));

        Answer<T> Await<T>(Action<Action<Answer<T>>> request)
        {
            Answer<T>? answer = null;
            Do(() => request(result => answer = result));
            WaitUntil(() => answer is not null);
            return answer!.Value;
        }

        T Evaluate<T>(Func<T> read)
        {
            T value = default!;
            game.Post(() => value = read());
            game.Step(0);
            return value;
        }
    }
}
