using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Players, each with the whole game, meet in one cloud.</summary>
public sealed class TeamTests : IDisposable
{
    readonly CloudHost host = new(new SqliteDatabase(), time: new HandClock());
    readonly List<Player> players = [];

    public void Dispose()
    {
        foreach (var player in players) player.Dispose();
        host.Dispose();
    }

    /// <param name="ahead">How wrong the clock of their device is.</param>
    Player Meet(string name, DeviceKey? key = null, int coins = 1500, TimeSpan ahead = default)
    {
        var player = new Player(host, name, key ?? new(), coins, ahead);
        players.Add(player);
        return player;
    }

    static void Found(Player player) =>
        player.Do(() => SocialGuildManager.I.CreateGuild(new()
        {
            ["name"] = "Roses", ["description"] = "Tea", ["badgeId"] = "3", ["levelRequire"] = "21",
        }), 3);

    static void Join(Player player, Player founder)
    {
        var id = founder.See(() => SocialAccountData.GuildId);
        player.Do(() => GuildManager.I.GetInfo(id, answer => SocialGuildManager.I.ApplyToGuild(answer.Value!)), 3);
    }

    /// <summary>Says yes to the question whether to leave the own team for the other one.</summary>
    static void Change(Player player) => player.Do(() => StateManager.I.ShowingPopups.OfType<TeamQuestion>().Single()
        .FindAll<PushButton>().Single(button => button.Text == "CHANGE").Click(), 3);

    /// <summary>She has 500 coins, and 20 from Bob in the mail.</summary>
    Player MeetWithGift()
    {
        Player anna = Meet("Anna"), bob = Meet("Bob");
        Found(anna);
        Join(bob, anna);
        anna.Do(() => TeamChat.I.Ask(TeamGift.Coins), 1);
        bob.Wait(1);
        bob.Do(() => TeamChat.I.Help(TeamChat.I.Lines.Single(line => line.Kind == ChatKind.Ask)), 1);
        anna.Wait(1);
        return anna;
    }

    [Fact]
    public void A_team_is_founded_for_its_price_and_others_join_talk_and_leave()
    {
        Player anna = Meet("Anna"), bob = Meet("Bob");
        Found(anna);
        Assert.Equal((500, "Roses", true), anna.See(() => (Stock.Coins.Count, SocialGuildManager.I.Team!.Name, SocialGuildManager.I.IsHead)));
        Join(bob, anna);
        Assert.Equal((1500, 2, false), bob.See(() => (Stock.Coins.Count, SocialGuildManager.I.Members.Count, SocialGuildManager.I.IsHead)));
        bob.Do(() => TeamChat.I.Send("  Hello!  "), 1);
        anna.Wait(1);
        Assert.Equal(["Bob joined the team", "Hello!"], anna.See(() => TeamChat.I.Lines.Select(line => line.Text).ToArray()));
        Assert.Equal(2, anna.See(() => TeamChat.I.Unseen));
        anna.Do(() => TeamChat.I.MarkSeen());
        Assert.Equal(0, anna.See(() => TeamChat.I.Unseen));

        bob.Do(() => SocialGuildManager.I.LeaveGuild(), 3);
        Assert.Equal((false, 0), bob.See(() => (SocialAccountData.HasGuild, TeamChat.I.Lines.Count)));
        anna.Do(() => GuildManager.I.Caching.Clear());
        anna.Do(() => SocialGuildManager.I.LoadGuildInfo(), 2);
        Assert.Equal((1, "Bob left the team"), anna.See(() => (SocialGuildManager.I.Members.Count, TeamChat.I.Lines[^1].Text)));
        anna.Do(() => TeamChat.I.FoldNotices());
        Assert.Equal(["Hello!", "Show who came and went"], anna.See(() => TeamChat.I.Lines.Select(line => line.Text).ToArray()));
    }

    [Theory]
    [InlineData(40)]
    [InlineData(-40)]
    public void Whoever_has_a_wrong_clock_sees_what_others_ask_for_and_when_and_is_seen(int days)
    {
        Player anna = Meet("Anna"), bob = Meet("Bob", ahead: TimeSpan.FromDays(days));
        Found(anna);
        Join(bob, anna);
        foreach (var (one, other) in new[] { (anna, bob), (bob, anna) })
        {
            one.Do(() => TeamChat.I.Ask(TeamGift.Coins), 1);
            other.Wait(1);
            Assert.Equal("a few seconds ago", other.See(() =>
                GetTimer.ConvertTimerFromNow(TeamChat.I.Lines.Single(line => line.Kind == ChatKind.Ask && TeamChat.I.CanHelp(line)).Date)));
        }
    }

    [Fact]
    public void A_card_goes_on_showing_the_place_of_a_team_whatever_is_new_there()
    {
        var anna = Meet("Anna");
        Found(anna);
        var card = anna.See(() => SocialPopUpManager.ShowPopUp(new TeamCard(SocialGuildManager.I.Team!)));
        anna.Wait(1);
        bool ShowsPlace() => anna.See(() => card.FindAll<Label>().Any(label => label is { Text: "1st", IsActive: true }));
        Assert.True(ShowsPlace());
        anna.Do(() => SocialGuildManager.I.LoadGuildInfo(isAnew: true), 1);
        Assert.True(ShowsPlace());
    }

    [Fact]
    public void Whoever_changes_teams_is_asked_first_and_who_is_sent_away_learns_of_it()
    {
        Player anna = Meet("Anna"), bob = Meet("Bob");
        Found(anna);
        Found(bob);
        var (annas, bobs) = (anna.See(() => SocialAccountData.GuildId), bob.See(() => SocialAccountData.GuildId));
        Join(bob, anna);
        Assert.Equal(bobs, bob.See(() => SocialAccountData.GuildId));
        Change(bob);
        Assert.Equal((annas, 2), bob.See(() => (SocialAccountData.GuildId, SocialGuildManager.I.Members.Count)));

        // Both hear of it without asking, and who was sent away is told so once he comes home.
        var id = bob.See(() => SocialAccountData.UserID);
        anna.Wait(1);
        Assert.Equal(2, anna.See(() => SocialGuildManager.I.Members.Count));
        anna.Do(() => SocialGuildManager.I.KickMember(id), 3);
        Assert.Equal(1, anna.See(() => SocialGuildManager.I.Members.Count));
        bob.Wait(1);
        Assert.Equal((false, true), bob.See(() => (SocialAccountData.HasGuild, SocialGuildManager.I.Team is null)));
        Assert.Equal(0, bob.See(Notices));
        bob.Do(() => StateManager.I.Begin("Home", enters: true), 0.5f);
        bob.Do(() => StateHome.I.Stay.Cancel(), 2);
        Assert.Equal(1, bob.See(Notices));
        // Who leaves knows it.
        anna.Do(() => StateManager.I.Begin("Home", enters: true), 0.5f);
        anna.Do(() => StateHome.I.Stay.Cancel(), 1);
        anna.Do(() => SocialGuildManager.I.LeaveGuild(), 4);
        Assert.Equal(0, anna.See(Notices));

        static int Notices() => StateManager.I.ShowingPopups.OfType<SocialPopUpNotice>().Count();
    }

    [Fact]
    public void Nobody_leaves_their_team_for_one_that_has_closed_to_them_meanwhile()
    {
        Player anna = Meet("Anna"), bob = Meet("Bob");
        Found(anna);
        Found(bob);
        var bobs = bob.See(() => SocialAccountData.GuildId);
        Join(bob, anna);
        anna.Do(() => SocialGuildManager.I.UpdateGuildInfo(new() { ["levelRequire"] = "45" }), 3);
        Change(bob);
        Assert.Equal(bobs, bob.See(() => SocialAccountData.GuildId));
    }

    [Fact]
    public void A_team_is_found_without_accents_and_capitals_and_others_stand_below_it()
    {
        Player anna = Meet("Anna"), bob = Meet("Bob"), eve = Meet("Eve");
        anna.Do(() => SocialGuildManager.I.CreateGuild(new() { ["name"] = "Mañana Maybe" }), 3);
        bob.Do(() => SocialGuildManager.I.CreateGuild(new() { ["name"] = "Zebras" }), 3);
        var names = eve.See(() =>
        {
            var search = new TeamSearch();
            StateManager.I.Add(new Canvas { Children = [search] });
            return search;
        });
        eve.Do(() => names.FindAll<InputField>().Single().Text = "manana");
        eve.Do(() => names.FindAll<RoundButton>().Single().Click(), 1);
        Assert.Equal(["Mañana Maybe", "Zebras"],
            eve.See(() => names.FindAll<ListView<GuildInfo>>().Single().Items.Select(team => team.Name).ToArray()));
    }

    [Fact]
    public void Of_teams_that_are_called_alike_the_one_with_players_stands_first()
    {
        static GuildInfo Team(string name, params string[] members) => new(name, name, "", new(new(Collections.Guild, "t"), null))
        {
            Members = [.. members.Select(id => new MemberInfo(id, "", default, id, 30, 0))],
        };
        GuildInfo[] teams = [Team("Night Owls", "n1", "n2", "n3"), Team("night owls", "n4", "u1"), Team("Night Owls II", "u2"), Team("Roses", "u3")];
        Assert.Equal(["night owls", "Night Owls", "Night Owls II", "Roses"], TeamSearch.Sort(teams).Select(team => team.Name));
    }

    [Fact]
    public void However_often_one_taps_each_gift_is_given_once_and_paid_once()
    {
        var key = new DeviceKey();
        Player anna = Meet("Anna", key), bob = Meet("Bob"), eve = Meet("Eve");
        Found(anna);
        Join(bob, anna);
        Join(eve, anna);
        anna.Do(() =>
        {
            TeamChat.I.Ask(TeamGift.Coins);
            TeamChat.I.Ask(TeamGift.Coins);
        }, 1);
        Assert.True(anna.See(() => TeamChat.UntilNextAsk(TeamGift.Coins) > TimeSpan.FromHours(23)));
        Player[] helpers = [bob, eve];
        foreach (var helper in helpers) helper.Wait(1);
        // Both help before either has heard of the other.
        foreach (var helper in helpers)
            helper.Do(() =>
            {
                var ask = TeamChat.I.Lines.Single(line => line.Kind == ChatKind.Ask);
                for (var taps = 0; taps < 10; taps++) TeamChat.I.Help(ask);
            });
        foreach (var helper in helpers) helper.Wait(1);
        var other = Meet("Anna", key, coins: 0);
        Player[] windows = [anna, other];
        foreach (var window in windows) window.Wait(1);
        Assert.Equal([2, 2], windows.Select(window => window.See(() => SocialMailManager.I.Gifts.Count)));
        // Both claim before either has heard of the other.
        foreach (var window in windows)
            window.Do(() =>
            {
                var gifts = SocialMailManager.I.Gifts;
                for (var taps = 0; taps < 10; taps++) SocialMailManager.I.Claim(Overlay.I, gifts);
            });
        foreach (var window in windows) window.Wait(3);
        Assert.Equal(500 + 40, windows.Sum(window => window.See(() => Stock.Coins.Count)));
        Assert.Equal([0, 0], windows.Select(window => window.See(() => SocialMailManager.I.Gifts.Count)));
    }

    [Fact]
    public void Hearts_that_the_team_gives_are_paid_as_hearts_also_when_the_answer_was_lost()
    {
        Player anna = Meet("Anna"), bob = Meet("Bob");
        Found(anna);
        Join(bob, anna);
        anna.Do(() => GameData.IncreaseHeart(-GameData.MaximumHeart));
        anna.Do(() => TeamChat.I.Ask(TeamGift.Hearts), 1);
        anna.Do(() => TeamChat.I.Ask(TeamGift.Coins), 1);
        bob.Wait(1);
        bob.Do(() => TeamChat.I.Lines.Where(line => line.Kind == ChatKind.Ask).ToList().ForEach(TeamChat.I.Help), 1);
        Assert.Equal(2, bob.See(() => SocialGuildManager.I.Team!.Members.Single(member => !member.IsAdmin).Help));
        anna.Wait(1);
        (anna.Cloud.Left, anna.Cloud.LosesAnswer) = (0, true);
        anna.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), 1);
        Assert.Equal((0, 500), anna.See(() => (GameData.GetHeart(), Stock.Coins.Count)));
        for (var signIn = 0; signIn < 2; signIn++) anna.Do(() => SocialListener.I.OnLoggedIn!(true), 1);
        Assert.Equal((1, 500), anna.See(() => (GameData.GetHeart(), Stock.Coins.Count)));
        anna.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), 2);
        Assert.Equal((1, 520), anna.See(() => (GameData.GetHeart(), Stock.Coins.Count)));
    }

    [Fact]
    public void A_team_that_may_not_be_costs_nothing_also_when_nobody_answers()
    {
        var anna = Meet("Anna");
        anna.Do(() => SocialGuildManager.I.CreateGuild(new() { ["name"] = "ab" }), 3);
        Assert.Equal((1500, false), anna.See(() => (Stock.Coins.Count, SocialAccountData.HasGuild)));

        anna.Cloud.IsOffline = true;
        Found(anna);
        anna.Cloud.IsOffline = false;
        anna.Do(() => UserManager.I.LoadUser(), 1);
        anna.Do(() => SocialGuildManager.I.LoadGuildInfo(), 1);
        Assert.Equal((1500, false), anna.See(() => (Stock.Coins.Count, SocialAccountData.HasGuild)));

        anna.Do(() => Stock.Coins.Set(999));
        Found(anna);
        Assert.Equal((999, false), anna.See(() => (Stock.Coins.Count, SocialAccountData.HasGuild)));
    }

    [Theory]
    [InlineData(true, 520, 0)]
    [InlineData(false, 500, 1)]
    public void A_gift_that_was_claimed_in_a_cut_is_paid_when_the_cloud_is_back_or_waits_there_again(bool hasArrived, int coins, int gifts)
    {
        var anna = MeetWithGift();
        (anna.Cloud.Left, anna.Cloud.LosesAnswer) = (0, hasArrived);
        anna.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), 1);
        Assert.Equal(500, anna.See(() => Stock.Coins.Count));
        for (var signIn = 0; signIn < 2; signIn++) anna.Do(() => SocialListener.I.OnLoggedIn!(true), 1);
        Assert.Equal((coins, gifts), anna.See(() => (Stock.Coins.Count, SocialMailManager.I.Gifts.Count)));
    }

    [Fact]
    public void What_another_account_has_left_half_claimed_on_this_device_keeps_no_gift_back()
    {
        var anna = MeetWithGift();
        anna.Do(() => new Stored<string>("SocialMail_Claim", "", Fate.Progress).Value = "eve/mail/coin");
        anna.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), 2);
        Assert.Equal(520, anna.See(() => Stock.Coins.Count));
    }

    [Fact]
    public void A_gift_is_paid_although_the_mail_box_is_closed_at_once()
    {
        var anna = MeetWithGift();
        anna.Do(() =>
        {
            var box = StateManager.I.Open(new StateMailBox());
            box.FindAll<PushButton>().Single(button => button.Text == "CLAIM ALL").Click();
            box.Close();
        }, 2);
        Assert.Equal(520, anna.See(() => Stock.Coins.Count));
    }

    [Fact]
    public void A_line_that_did_not_get_through_says_so_and_is_sent_again_but_never_stands_there_twice()
    {
        var anna = Meet("Anna");
        Found(anna);
        anna.Cloud.IsOffline = true;
        anna.Do(() => TeamChat.I.Send("Hello"), 1);
        anna.Cloud.IsOffline = false;
        var line = anna.See(() => TeamChat.I.Lines.Single());
        Assert.True(line.HasFailed);
        anna.Do(() => TeamChat.I.SendAgain(line), 1);

        // This one gets there, and only the answer is lost.
        (anna.Cloud.IsOffline, anna.Cloud.LosesAnswer) = (true, true);
        anna.Do(() => TeamChat.I.Send("Hello"), 1);
        Assert.Equal([("Hello", false), ("Hello", false)], anna.See(() => TeamChat.I.Lines.Select(line => (line.Text, line.HasFailed)).ToArray()));
    }

    [Fact]
    public void A_team_asks_for_no_higher_level_than_its_founder_has()
    {
        var anna = Meet("Anna");
        foreach (var (own, typed, level) in new[] { (30, "45", "30"), (30, "10", "21"), (30, "x", "21"), (60, "55", "50") })
            Assert.Equal(level, anna.See(() =>
            {
                GameData.SetLevel(own - 1);
                var field = SocialPopUpManager.ShowPopUp(new TeamForm()).FindAll<InputField>().Last();
                field.Begin();
                field.Text = typed;
                field.End();
                return field.Text;
            }));
    }

    [Fact]
    public void A_team_that_asked_for_more_than_its_head_has_reached_goes_on_asking_for_it()
    {
        var anna = Meet("Anna");
        Assert.Equal("45", anna.See(() =>
        {
            var form = SocialPopUpManager.ShowPopUp(new TeamForm(new("roses", "Roses", "", null!) { LevelRequire = 45 }));
            foreach (var sign in "−++") form.FindAll<PushButton>().Single(button => button.Text == $"{sign}").Click();
            return form.FindAll<InputField>().Last().Text;
        }));
    }

    [Fact]
    public void Who_asks_again_in_another_account_hears_that_it_is_too_early()
    {
        var key = new DeviceKey();
        foreach (var (name, told) in new[] { ("Anna", "Your team knows"), ("Bella", "It is too early to ask again") })
        {
            var player = Meet(name, key);
            Found(player);
            player.Do(() => TeamChat.I.Ask(TeamGift.Coins), 0.5f);
            Assert.Equal(told, player.See(() => Overlay.I.Find<Hint>()!.Find<Label>()!.Text));
        }
    }

    [Fact]
    public void Who_has_no_team_is_invited_once_in_five_days()
    {
        var anna = Meet("Anna");
        foreach (var (hours, isInvited) in new[] { (0, true), (0, false), (119, false), (2, true), (1, false) })
            Assert.Equal(isInvited, anna.See(() =>
            {
                TimeServerManager.I.TestOffset += TimeSpan.FromHours(hours);
                if (!StateGuildAutoShow.NeedToAutoShow()) return false;
                StateManager.I.LoadPopup(StateGuildAutoShow.Id)!.Close();
                return true;
            }));
    }

    [Theory]
    [InlineData("Anna")]
    [InlineData("")]
    public void When_teams_open_the_end_of_a_level_says_so_and_home_invites(string name)
    {
        var anna = Meet("Anna");
        if (name.Length == 0) anna.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = Marker.Delete }), 1);
        Assert.True(anna.See(() => HomePopupSequence.I.AnnounceNews()));
        anna.Do(() => StateManager.I.Begin("Home", enters: true), 4);
        Assert.True(anna.See(() => StateManager.I.IsShowingPopUp(StateGuildAutoShow.Id)));
        Assert.False(anna.See(() => HomePopupSequence.I.AnnounceNews()));
    }

    /// <summary>What is asked of a service has to be asked within the player's own frames.</summary>
    sealed class Player : IDisposable
    {
        readonly FreshGame fresh = new();

        public Player(CloudHost host, string name, DeviceKey key, int coins, TimeSpan ahead)
        {
            ((HandClock)fresh.Game.Time).Date += ahead;
            fresh.Game.Register<ICloud>(Cloud = new(new(host, key)));
            GameData.SetLevel(33);
            Stock.Coins.Set(coins);
            FirebaseManager.I.WhenInitialized(() => LoginManager.I.SignIn(SignInType.Guest, guestId: name));
            Wait(1);
            Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = name, ["country"] = "SE" }), 1);
            Do(() => SocialGuildManager.I.LoadGuildInfo(), 1);
        }

        public BreakingCloud Cloud { get; }

        public void Dispose() => fresh.Dispose();

        public void Wait(float seconds) => fresh.Hand.Wait(seconds);

        public void Do(Action act, float seconds = 0)
        {
            fresh.Game.Post(act);
            Wait(seconds);
        }

        public T See<T>(Func<T> look)
        {
            T seen = default!;
            Do(() => seen = look());
            return seen;
        }
    }
}
