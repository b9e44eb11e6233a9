using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tests;

/// <summary>Players, each in a game of their own, meet in the true cloud.</summary>
public sealed class ThroughTheCloudTests : IDisposable
{
    readonly List<string> faults = [];
    readonly IDisposable listening;
    readonly CloudHost host = new(new SqliteDatabase());

    public ThroughTheCloudTests() => listening = Log.Listen(faults.Add, LogLevel.Warning);

    public void Dispose()
    {
        host.Dispose();
        listening.Dispose();
    }

    [Fact]
    public void A_private_team_finds_together_talks_and_helps()
    {
        Player anna = new(host, "anna"), bob = new(host, "bob"), eve = new(host, "eve");
        anna.Do<Fields>(answer => GuildManager.I.Create(new() { ["name"] = "Roses", ["isPublic"] = false }, given =>
        {
            Assert.True(UserManager.I.HaveGuild);
            answer(given);
        }));
        var team = bob.Ask<IReadOnlyList<GuildInfo>>(answer => GuildManager.I.Search("name", "Ro", 10, answer))[0];
        Assert.Equal(("Roses", 1, false), (team.Name, team.Members.Count, team.IsPublic));
        foreach (var player in new[] { bob, eve })
        {
            player.Do<Fields>(answer => GuildManager.I.SendApplication(team.Id, answer));
            Assert.False(player.HasGuild);
            anna.Do<Fields>(answer => GuildManager.I.ReplyApplication(player.Id, true, answer));
        }
        Assert.True(bob.HasGuild);
        Assert.Equal(3, bob.Ask<GuildInfo>(answer => GuildManager.I.LoadInfo(answer)).Members.Count);

        foreach (var player in new[] { anna, bob, eve }) player.Do(() => ChatManager.I.Listen(team.Id));
        anna.Do<string>(answer => ChatManager.I.SendPublicMessage(new() { Channel = team.Id, Message = "hello" }, TimeSpan.FromDays(7), answer));
        anna.Do<string>(answer => ChatManager.I.SendPublicMessage(
            new() { Channel = team.Id, Message = "asked for coins", TypeChat = "donate_coin", IsPublic = true }, TimeSpan.FromDays(1), answer));
        bob.WaitUntil(() => bob.Chat.Count == 2);
        var ask = bob.Chat[1];
        // Twice by the one, once by the other: each gift is given once.
        var outcomes = new[] { bob, bob, eve }.Select(helper => helper.Try<string>(answer => MailManager.I.Send(
            new(anna.Id, "donate coin") { Ask = ask.Id, GiftMails = [new("coin", 5000)] }, TimeSpan.FromDays(7), answer)));
        Assert.Equal([true, false, true], outcomes.ToList());
        anna.WaitUntil(() => anna.Chat is [_, { Donated: 2, Donors.Length: 2 }]);

        anna.Do(() => MailManager.I.Listen(10));
        anna.WaitUntil(() => anna.Mails.Count == 2);
        Assert.All(anna.Mails, mail => Assert.Equal([new GiftMail("coin", 20)], mail.GiftMails));
        var other = new Player(host, "anna", anna.Key);
        var id = anna.Mails[0].Id;
        Assert.Equal([true, false], new[] { anna, other }.Select(window => window.Try<string>(answer => MailManager.I.Delete(id, answer))).ToList());
        Assert.Equal(2, faults.Count);

        anna.Do<Fields>(answer => GuildManager.I.KickMember(eve.Id, false, answer));
        eve.Do(() => GuildManager.I.Caching.Clear());
        Assert.False(eve.Try<GuildInfo>(answer => GuildManager.I.LoadInfo(answer)));
        eve.WaitUntil(() => !UserManager.I.HaveGuild);
    }

    [Fact]
    public void Somebody_who_vouches_for_a_player_opens_the_account_on_any_device()
    {
        using var folder = new TemporaryFolder();
        var people = new LocalPeople(folder.Path);
        Player anna = new(host, "anna"), other = new(host, "other");
        foreach (var player in new[] { anna, other }) player.Do(() => LoginManager.I.Providers[SignInType.Facebook] = people);
        Identity? ada = null;
        anna.Do(() => LoginManager.I.AuthToProvider(SignInType.Facebook, identity => ada = identity));
        anna.WaitUntil(() => ada is not null);
        Assert.False(anna.Ask<bool>(answer => UserManager.I.CheckUserProvider(SignInType.Facebook, ada!.Subject, answer)));
        anna.Do(() => LoginManager.I.LinkToProvider(SignInType.Facebook, ada!));
        anna.WaitUntil(() => UserManager.I.HaveAnyProviders);

        Assert.True(other.Ask<bool>(answer => UserManager.I.CheckUserProvider(SignInType.Facebook, ada!.Subject, answer)));
        Assert.Equal(anna.Id, other.Ask<Document?>(answer => UserManager.I.GetUserInfo(SignInType.Facebook, ada!.Subject, answer))!.Id);
        other.Do(() => LoginManager.I.SignIn(SignInType.Facebook));
        other.WaitUntil(() => !LoginManager.IsLoggingIn);
        Assert.Equal(anna.Id, other.Id);
        Assert.Empty(faults);
    }

    [Fact]
    public void A_ranking_knows_everybodys_place_and_forgets_who_deletes_the_account()
    {
        Player[] players = [.. Enumerable.Range(1, 5).Select(number => new Player(host, $"player{number}"))];
        for (var i = 0; i < players.Length; i++)
        {
            var (player, level) = (players[i], i * 10);
            player.Do(() => LeaderboardManager.I.PushToLeaderboard(Boards.Players, level));
        }
        var last = players[0];
        Assert.Equal(4, last.Ask<int>(answer => LeaderboardManager.I.GetRank(Boards.Players, callback: answer)));
        var top = last.Ask<IReadOnlyList<LeaderboardRank>>(answer => LeaderboardManager.I.GetTopRanks(Boards.Players, callback: answer));
        Assert.Equal(["player5", "player4", "player3", "player2", "player1"], top.Select(entry => entry.DisplayName));
        var near = last.Ask<IReadOnlyList<LeaderboardRank>>(answer => LeaderboardManager.I.GetAroundRanks(Boards.Players, 2, callback: answer));
        Assert.Equal([3, 4], near.Select(entry => entry.CurrentRank!.Value));
        last.Ask<bool>(answer => LeaderboardManager.I.PushToLeaderboard(Boards.Players, 35, callback: success => answer(success)));
        Assert.Equal(1, last.Ask<int>(answer => LeaderboardManager.I.GetRank(Boards.Players, callback: answer)));

        players[4].Do(() => UserManager.I.DeleteAccount());
        players[4].WaitUntil(() => !LoginManager.IsLoggedIn);
        last.Do(() => LeaderboardManager.I.Caching.Clear());
        Assert.Equal(0, last.Ask<int>(answer => LeaderboardManager.I.GetRank(Boards.Players, callback: answer)));
    }

    /// <summary>What is asked of a service has to be asked within the player's own frames.</summary>
    sealed class Player
    {
        readonly Game game = new();
        readonly Hand hand;

        public Player(CloudHost host, string name, DeviceKey? key = null)
        {
            hand = new(game);
            Key = key ?? new();
            game.Register<ICloud>(new LocalCloud(host, Key));
            ChatListener.I.OnGetPublicMessages += (_, messages) => Chat = messages;
            MailListener.I.OnReloaded += mails => Mails = mails;
            FirebaseManager.I.WhenInitialized(() => LoginManager.I.SignIn(SignInType.Guest, guestId: name));
            WaitUntil(() => LoginManager.IsLoggedIn && !LoginManager.IsLoggingIn);
            var isNamed = false;
            Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = name }, success => isNamed = success));
            WaitUntil(() => isNamed);
        }

        public DeviceKey Key { get; }
        public string Id => In(() => LoginManager.CurrentUser!.Id);
        public IReadOnlyList<ChatMessage> Chat { get; private set; } = [];
        public IReadOnlyList<MailMessage> Mails { get; private set; } = [];

        /// <summary>As the cloud has it now.</summary>
        public bool HasGuild => Ask<Document>(answer => UserManager.I.LoadUser(answer)).Fields.Text("guild").Length > 0;

        public void Do(Action act)
        {
            game.Post(act);
            hand.Wait();
        }

        public void Do<T>(Action<Action<Answer<T>>> ask) => Assert.True(Try(ask));
        public bool Try<T>(Action<Action<Answer<T>>> ask) => Answer(ask).Succeeded;
        public T Ask<T>(Action<Action<Answer<T>>> ask) => Answer(ask).Value!;

        public void WaitUntil(Func<bool> condition) => Assert.True(hand.WaitUntil(() => In(condition)));

        Answer<T> Answer<T>(Action<Action<Answer<T>>> ask)
        {
            Answer<T>? answer = null;
            Do(() => ask(given => answer = given));
            WaitUntil(() => answer is not null);
            return answer!.Value;
        }

        T In<T>(Func<T> look)
        {
            T seen = default!;
            game.Post(() => seen = look());
            game.Step(0);
            return seen;
        }
    }
}
