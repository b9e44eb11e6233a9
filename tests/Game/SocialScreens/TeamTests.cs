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

/// <summary>Tests teams, their chat and their gifts. Each player runs the whole game, and all games share one cloud.</summary>
public sealed class TeamTests : IDisposable
{
    readonly ManualClock cloudClock = new();
    readonly CloudHost host;
    readonly List<Player> players = [];

    public TeamTests() => host = new(new SqliteDatabase(), time: cloudClock);

    public void Dispose()
    {
        foreach (var player in players) player.Dispose();
        host.Dispose();
    }

    /// <param name="clockOffset">Time by which the device's clock is ahead.</param>
    Player AddPlayer(string name, DeviceKey? key = null, int coins = 1500, TimeSpan clockOffset = default)
    {
        var player = new Player(host, name, key ?? new(), coins, clockOffset);
        players.Add(player);
        return player;
    }

    static void FoundTeam(Player player) =>
        player.Do(() => SocialGuildManager.I.CreateGuild(new()
        {
            ["name"] = "Roses", ["description"] = "Tea", ["badgeId"] = "3", ["levelRequire"] = "21",
        }), 3);

    static void Join(Player player, Player founder)
    {
        var id = founder.Get(() => SocialAccountData.GuildId);
        player.Do(() => GuildManager.I.GetInfo(id, answer => SocialGuildManager.I.ApplyToGuild(answer.Value!)), 3);
    }

    /// <summary>Confirms that the player wants to leave their team for another one.</summary>
    static void ConfirmTeamChange(Player player) => player.Do(() => StateManager.I.ShowingPopups.OfType<TeamConfirmation>().Single()
        .FindAll<PushButton>().Single(button => button.Text == "CHANGE").Click(), 3);

    /// <summary>Adds Anna, who has founded a team and has 500 coins left. Her mail contains a gift of 20 coins from Bob.</summary>
    Player AddPlayerWithGift()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        FoundTeam(anna);
        Join(bob, anna);
        anna.Do(() => TeamChat.I.RequestGift(TeamGift.Coins), 1);
        bob.Wait(1);
        bob.Do(() => TeamChat.I.Help(TeamChat.I.Lines.Single(line => line.Kind == ChatKind.GiftRequest)), 1);
        anna.Wait(1);
        return anna;
    }

    /// <summary>Adds Anna, who has founded a team and has 500 coins and no hearts left. Her mail contains a heart and 20 coins from Bob.</summary>
    Player AddPlayerWithHeartAndCoins()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        FoundTeam(anna);
        Join(bob, anna);
        anna.Do(() => GameData.IncreaseHeart(-GameData.MaximumHeart));
        anna.Do(() => TeamChat.I.RequestGift(TeamGift.Hearts), 1);
        anna.Do(() => TeamChat.I.RequestGift(TeamGift.Coins), 1);
        bob.Wait(1);
        bob.Do(() => TeamChat.I.Lines.Where(line => line.Kind == ChatKind.GiftRequest).ToList().ForEach(TeamChat.I.Help), 1);
        Assert.Equal(2, bob.Get(() => OwnTeam.I.Info!.Members.Single(member => !member.IsAdmin).HelpCount));
        anna.Wait(1);
        return anna;
    }

    [Fact]
    public void Team_can_be_founded_for_its_price_and_others_can_join_chat_and_leave()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        FoundTeam(anna);
        Assert.Equal((500, "Roses", true), anna.Get(() => (Stock.Coins.Count, OwnTeam.I.Info!.Name, OwnTeam.I.IsHead)));
        Join(bob, anna);
        Assert.Equal((1500, 2, false), bob.Get(() => (Stock.Coins.Count, OwnTeam.I.Members.Count, OwnTeam.I.IsHead)));
        bob.Do(() => TeamChat.I.Send("  Hello!  "), 1);
        anna.Wait(1);
        Assert.Equal(["Bob joined the team", "Hello!"], anna.Get(() => TeamChat.I.Lines.Select(line => line.Text).ToArray()));
        Assert.Equal(2, anna.Get(() => TeamChat.I.UnseenCount));
        anna.Do(() => TeamChat.I.MarkAllSeen());
        Assert.Equal(0, anna.Get(() => TeamChat.I.UnseenCount));

        bob.Do(() => SocialGuildManager.I.LeaveGuild(), 3);
        Assert.Equal((false, 0), bob.Get(() => (SocialAccountData.HasGuild, TeamChat.I.Lines.Count)));
        anna.Do(() => GuildManager.I.Caching.Clear());
        anna.Do(() => OwnTeam.I.Reload(), 2);
        Assert.Equal((1, "Bob left the team"), anna.Get(() => (OwnTeam.I.Members.Count, TeamChat.I.Lines[^1].Text)));
        anna.Do(() => TeamChat.I.ToggleNotices());
        Assert.Equal(["Hello!", "Show who came and went"], anna.Get(() => TeamChat.I.Lines.Select(line => line.Text).ToArray()));
    }

    [Fact]
    public void Coins_from_the_mailbox_fly_to_a_counter_that_it_does_not_cover()
    {
        var anna = AddPlayerWithGift();
        anna.Do(() => StateManager.I.Open(new StateMailBox()), 1);
        anna.Do(() => StateManager.I.ShowingPopups[^1].Find<PushButton>("CLAIM")!.Click(), 4);
        Assert.Equal("520", anna.Get(() => StateManager.I.ShowingPopups[^1].Find<CoinCounter>()?.Find<Label>()?.Text));
    }

    [Fact]
    public void Heart_and_coins_claimed_together_do_not_cover_each_other()
    {
        var anna = AddPlayerWithHeartAndCoins();
        anna.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), 0.1f);
        var areas = anna.Get(() => Overlay.I.FindAll<RewardView>().Select(view => view.CanvasArea).ToArray());
        Assert.Equal(2, areas.Length);
        Assert.DoesNotContain(areas, area => area.Width <= 0);
        Assert.Equal(0, areas[0].Intersect(areas[1]).Width);
    }

    [Fact]
    public void Team_shows_changes_of_members_that_arrive_while_it_is_edited()
    {
        Player anna = AddPlayer("Anna", coins: 10_000), bob = AddPlayer("Bob");
        FoundTeam(anna);
        Join(bob, anna);
        var id = anna.Get(() => SocialAccountData.GuildId);
        for (var frames = 0; frames < 12; frames++)
        {
            anna.Do(() => SocialGuildManager.I.UpdateGuildInfo(id, new() { ["description"] = $"{frames} cups of tea" }), frames / 60f);
            bob.Do(() => GuildManager.I.UpdateMemberInfo(new() { ["level"] = 100L + frames }), 0.1f);
            anna.Wait(3);
            Assert.Equal(100 + frames, anna.Get(() => OwnTeam.I.Members.Single(member => !member.IsOwn).Person.Level));
        }
    }

    [Fact]
    public void New_name_and_level_of_a_member_are_shown_to_the_others_at_once()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        FoundTeam(anna);
        Join(bob, anna);
        var id = bob.Get(() => SocialAccountData.UserID);
        (string, string, int?) GetBob() => anna.Get(() =>
            OwnTeam.I.Members.Single(member => !member.IsOwn).Person is var bob ? (bob.Name, ProfileCache.I.GetName(id), bob.Level) : default);
        anna.Wait(1);
        Assert.Equal(("Bob", "Bob", 34), GetBob());
        bob.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Robert" }), 1);
        anna.Wait(1);
        Assert.Equal(("Robert", "Robert", 34), GetBob());
        // The last level is that of a less advanced garden, too low for the rankings.
        foreach (var level in new[] { 40, 2 })
        {
            bob.Do(() =>
            {
                GameData.SetLevel(level);
                if (level == 2) PlayerBoard.OnGardenReplaced();
                Game.Current.Scope.Run(Rankings.I.Players.Push(isForced: true));
            }, 1);
            anna.Wait(1);
            Assert.Equal(("Robert", "Robert", level + 1), GetBob());
        }
    }

    [Fact]
    public void Team_disappears_if_it_is_deleted_on_another_device_while_it_is_edited()
    {
        var key = new DeviceKey();
        var phone = AddPlayer("Cara", key, coins: 20_000);
        for (var frames = 0; frames < 12; frames++)
        {
            FoundTeam(phone);
            var laptop = AddPlayer("Cara", key);
            phone.Do(() => SocialGuildManager.I.UpdateGuildInfo(OwnTeam.I.Info!.Id, new() { ["description"] = "Cake" }), frames / 60f);
            laptop.Do(() => GuildManager.I.Leave(), 1);
            phone.Wait(3);
            Assert.Null(phone.Get(() => OwnTeam.I.Info));
        }
    }

    [Fact]
    public void Own_messages_are_recognized_while_the_profile_cannot_be_loaded()
    {
        var anna = AddPlayer("Anna");
        FoundTeam(anna);
        anna.Do(() => TeamChat.I.Send("Hello!"), 1);
        anna.Cloud.IsOffline = true;
        anna.Do(() => UserManager.I.LoadUser(), 1);
        Assert.Equal((ChatKind.OwnMessage, 0), anna.Get(() => (TeamChat.I.Lines[^1].Kind, TeamChat.I.UnseenCount)));
    }

    [Fact]
    public void Message_that_arrives_while_home_opens_is_counted_on_the_tab_of_the_team()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        FoundTeam(anna);
        Join(bob, anna);
        anna.Do(() => StateManager.I.ShowFirst("Game", callsOnEnter: false));
        anna.Do(() => StateManager.I.LoadState("Home", withTransition: true));
        while (!anna.Get(() => StateHome.I.Visible)) anna.Wait(0);
        bob.Do(() => TeamChat.I.Send("Hello!"), 0.1f);
        Assert.Equal("Game", anna.Get(() => StateManager.I.CurrentStateName));
        anna.Wait(5);
        Assert.Contains("2", anna.Get(() => StateHome.I.Pages.GetTab(TabType.Guild).FindAll<Label>().Select(label => label.Text).ToArray()));
    }

    [Fact]
    public void Name_of_a_deleted_account_is_replaced_by_a_general_one()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        var id = bob.Get(() => SocialAccountData.UserID);
        bob.Do(() => UserManager.I.DeleteAccount(), 1);
        Assert.Equal("", anna.Get(() => ProfileCache.I.GetName(id)));
        anna.Wait(1);
        Assert.Equal("A former member", anna.Get(() => ProfileCache.I.GetName(id)));
    }

    [Theory]
    [InlineData(40)]
    [InlineData(-40)]
    public void Wrong_device_clock_does_not_affect_gift_requests_in_the_team_chat(int days)
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob", clockOffset: TimeSpan.FromDays(days));
        FoundTeam(anna);
        Join(bob, anna);
        foreach (var (requester, helper) in new[] { (anna, bob), (bob, anna) })
        {
            requester.Do(() => TeamChat.I.RequestGift(TeamGift.Coins), 1);
            helper.Wait(1);
            Assert.Equal("a few seconds ago", helper.Get(() =>
                GetTimer.ConvertTimerFromNow(TeamChat.I.Lines.Single(line => line.Kind == ChatKind.GiftRequest && TeamChat.I.CanHelp(line)).Date)));
        }
    }

    [Fact]
    public void Team_card_still_shows_the_rank_after_the_team_was_reloaded()
    {
        var anna = AddPlayer("Anna");
        FoundTeam(anna);
        var card = anna.Get(() => SocialPopUpManager.ShowPopUp(new TeamCard(OwnTeam.I.Info!)));
        anna.Wait(1);
        bool ShowsRank() => anna.Get(() => card.FindAll<Label>().Any(label => label is { Text: "1st", IsActive: true }));
        Assert.True(ShowsRank());
        anna.Do(() => OwnTeam.I.Reload(clearsCache: true), 1);
        Assert.True(ShowsRank());
    }

    [Fact]
    public void Player_who_deletes_the_account_learns_whether_the_team_goes_too()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        FoundTeam(anna);
        Assert.Contains("Roses", GetLosses());
        Join(bob, anna);
        anna.Wait(1);
        Assert.Contains("Place in Roses", GetLosses());

        string[] GetLosses() => anna.Get(() => new SocialPopUpDeleteAccount().FindAll<Label>().Select(label => label.Text).ToArray());
    }

    [Fact]
    public void Name_of_the_lost_team_stays_inside_the_panel()
    {
        var anna = AddPlayer("Anna");
        FoundTeam(anna);
        anna.Do(() => SocialPopUpManager.ShowPopUp(new SocialPopUpDeleteAccount()), 1);
        var labels = anna.Get(() => StateManager.I.ShowingPopups[^1].FindAll<Label>().ToArray());
        var widestText = labels.Single(label => label.Text.StartsWith("Your name, messages"));
        Assert.True(labels.Single(label => label.Text == "Roses").CanvasArea.Right <= widestText.CanvasArea.Right);
    }

    [Fact]
    public void Changing_teams_needs_a_confirmation_and_removed_members_are_notified()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        FoundTeam(anna);
        FoundTeam(bob);
        var (annasTeamId, bobsTeamId) = (anna.Get(() => SocialAccountData.GuildId), bob.Get(() => SocialAccountData.GuildId));
        Join(bob, anna);
        Assert.Equal(bobsTeamId, bob.Get(() => SocialAccountData.GuildId));
        ConfirmTeamChange(bob);
        Assert.Equal((annasTeamId, 2), bob.Get(() => (SocialAccountData.GuildId, OwnTeam.I.Members.Count)));

        // Anna's game is notified of the new member, and Bob's of his removal. Later, Bob sees a message on the home screen.
        var bobsUserId = bob.Get(() => SocialAccountData.UserID);
        anna.Wait(1);
        Assert.Equal(2, anna.Get(() => OwnTeam.I.Members.Count));
        anna.Do(() => SocialGuildManager.I.KickMember(bobsUserId), 3);
        Assert.Equal(1, anna.Get(() => OwnTeam.I.Members.Count));
        bob.Wait(1);
        Assert.Equal((false, true), bob.Get(() => (SocialAccountData.HasGuild, OwnTeam.I.Info is null)));
        Assert.Equal(0, bob.Get(CountNotices));
        bob.Do(() => StateManager.I.ShowFirst("Home", callsOnEnter: true), 0.5f);
        bob.Do(() => StateHome.I.VisitScope.Cancel(), 2);
        Assert.Equal(1, bob.Get(CountNotices));
        // Players who leave by themselves are not notified.
        anna.Do(() => StateManager.I.ShowFirst("Home", callsOnEnter: true), 0.5f);
        anna.Do(() => StateHome.I.VisitScope.Cancel(), 1);
        anna.Do(() => SocialGuildManager.I.LeaveGuild(), 4);
        Assert.Equal(0, anna.Get(CountNotices));

        static int CountNotices() => StateManager.I.ShowingPopups.OfType<SocialPopUpNotice>().Count();
    }

    [Fact]
    public void Team_disappears_if_its_only_member_leaves_it_on_another_device()
    {
        var key = new DeviceKey();
        var anna = AddPlayer("Anna", key);
        FoundTeam(anna);
        var secondDevice = AddPlayer("Anna", key);
        secondDevice.Do(() => SocialGuildManager.I.LeaveGuild(), 3);
        anna.Wait(1);
        Assert.Equal((false, true), anna.Get(() => (SocialAccountData.HasGuild, OwnTeam.I.Info is null)));
    }

    [Fact]
    public void Join_refused_because_of_a_team_on_another_device_is_not_announced_there()
    {
        var key = new DeviceKey();
        Player anna = AddPlayer("Anna"), phone = AddPlayer("Cara", key), laptop = AddPlayer("Cara", key);
        FoundTeam(anna);
        FoundTeam(laptop);
        Join(phone, anna);
        laptop.Wait(1);
        Assert.Empty(laptop.Get(() => TeamChat.I.Lines.Select(line => line.Text).ToArray()));
        Assert.Equal("You already have a team", phone.Get(GetNotice));
    }

    [Fact]
    public void Team_joined_on_another_device_is_loaded_even_if_it_was_just_shown_without_the_player()
    {
        var key = new DeviceKey();
        Player bob = AddPlayer("Bob"), phone = AddPlayer("Cara", key), laptop = AddPlayer("Cara", key);
        FoundTeam(bob);
        var team = bob.Get(() => SocialAccountData.GuildId);
        phone.Do(() => SocialGuildManager.I.Open(team), 1);
        Join(laptop, bob);
        phone.Do(() => UserManager.I.LoadUser(), 1);
        Assert.Equal(team, phone.Get(() => OwnTeam.I.Info?.Id));
    }

    [Fact]
    public void Player_is_asked_again_if_the_last_other_member_leaves_before_they_do()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        FoundTeam(anna);
        Join(bob, anna);
        anna.Wait(1);
        void PressLeave() => anna.Do(() => StateManager.I.ShowingPopups.OfType<TeamConfirmation>().Single().FindAll<PushButton>().First().Click(), 3);
        anna.Do(SocialGuildManager.I.ConfirmLeaving, 1);
        bob.Do(() => SocialGuildManager.I.LeaveGuild(), 3);
        anna.Wait(1);
        PressLeave();
        Assert.True(anna.Get(() => SocialAccountData.HasGuild));
        PressLeave();
        Assert.False(anna.Get(() => SocialAccountData.HasGuild));
    }

    [Fact]
    public void Edit_is_neither_paid_nor_made_in_a_team_that_the_player_has_got_on_another_device()
    {
        var key = new DeviceKey();
        Player phone = AddPlayer("Cara", key), laptop = AddPlayer("Cara", key);
        FoundTeam(phone);
        laptop.Do(() => OwnTeam.I.Reload(clearsCache: true), 1);
        laptop.Do(() => SocialGuildManager.I.LeaveGuild(), 3);
        laptop.Do(() => SocialGuildManager.I.CreateGuild(new() { ["name"] = "Tulips", ["description"] = "Cake", ["badgeId"] = "5" }), 3);
        // The phone has not processed the change yet.
        phone.Do(() => SocialGuildManager.I.UpdateGuildInfo(OwnTeam.I.Info!.Id, new() { ["description"] = "Tea", ["badgeId"] = "1" }), 3);
        Assert.Equal((500, "You are not in this team any more"), phone.Get(() => (Stock.Coins.Count, GetNotice())));
        Assert.Equal(("Tulips", "Cake"), phone.Get(() => (OwnTeam.I.Info!.Name, OwnTeam.I.Info.Description)));
    }

    [Fact]
    public void Second_press_on_join_does_not_offer_to_leave_the_new_team()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        FoundTeam(anna);
        Join(bob, anna);
        Join(bob, anna);
        Assert.Empty(bob.Get(() => StateManager.I.ShowingPopups.ToArray()));
    }

    [Fact]
    public void Team_that_another_member_has_edited_does_not_return_to_its_previous_state()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        FoundTeam(anna);
        Join(bob, anna);
        anna.Do(() => SocialGuildManager.I.UpdateGuildInfo(OwnTeam.I.Info!.Id, new() { ["description"] = "Cake", ["badgeId"] = "5" }), 3);
        bob.Wait(1);
        Assert.Equal("Cake", bob.Get(() => OwnTeam.I.Info!.Description));
        bob.Do(() => OwnTeam.I.Reload(), 1);
        Assert.Equal("Cake", bob.Get(() => OwnTeam.I.Info!.Description));
    }

    [Fact]
    public void Team_returns_to_its_previous_state_if_the_server_continues_with_an_older_backup()
    {
        using var folder = new TemporaryFolder();
        var database = new SqliteDatabase(folder.GetPath("cloud.db"));
        using var sharedHost = new CloudHost(database, time: new ManualClock());
        using var anna = new Player(sharedHost, "Anna", new(), coins: 1500, clockOffset: default);
        FoundTeam(anna);
        using (var connection = database.Open())
        using (var command = connection.CreateCommand())
        {
            command.CommandText = "update documents set data = replace(data, 'Tea', 'Milk'), changed = changed - 1 where collection = 'UserGuild'";
            Assert.Equal(1, command.ExecuteNonQuery());
        }
        anna.Do(() => OwnTeam.I.Reload(clearsCache: true), 1);
        Assert.Equal("Milk", anna.Get(() => OwnTeam.I.Info!.Description));
    }

    [Fact]
    public void Player_is_told_that_a_team_in_the_search_is_gone_and_it_disappears()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        FoundTeam(anna);
        var search = bob.Get(() => StateManager.I.Add(new Canvas()).Add(new TeamSearch()));
        bob.Do(search.Reset, 1);
        anna.Do(() => SocialGuildManager.I.LeaveGuild(), 3);
        Assert.True(bob.Get(() => search.HasTeams));
        bob.Do(() => search.FindAll<JoinRow>().First().FindAll<PushButton>().First().Click(), 3);
        Assert.Equal(("This team is gone", false), bob.Get(() => (GetNotice(), search.HasTeams)));
    }

    [Fact]
    public void Player_who_waits_for_the_first_team_sees_it_soon()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        var layer = bob.Get(() => StateManager.I.Add(new Canvas()).Add(new TeamLayer()));
        bob.Do(layer.Open, 3);
        Assert.Empty(bob.Get(layer.FindAll<JoinRow>));
        FoundTeam(anna);
        bob.Wait(6);
        Assert.NotEmpty(bob.Get(layer.FindAll<JoinRow>));
    }

    [Fact]
    public void Known_teams_stay_in_the_search_if_the_connection_is_lost_while_they_load_again()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        FoundTeam(anna);
        var search = bob.Get(() => StateManager.I.Add(new Canvas()).Add(new TeamSearch()));
        bob.Do(search.Reset, 1);
        bob.Cloud.IsOffline = true;
        bob.Do(search.Reset, 1);
        Assert.True(bob.Get(() => search.HasTeams));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Team_page_shows_the_known_messages_without_a_connection(bool wasOpenedBefore)
    {
        var anna = AddPlayer("Anna");
        FoundTeam(anna);
        anna.Do(() => TeamChat.I.Send("Hello!"), 1);
        var layer = anna.Get(() => StateManager.I.Add(new Canvas()).Add(new TeamLayer()));
        anna.Do(layer.Prefill, 1);
        if (wasOpenedBefore)
        {
            anna.Do(layer.Open, 3);
            anna.Do(layer.Close, 1);
        }
        anna.Cloud.IsOffline = true;
        anna.Do(() => UserManager.I.LoadUser(), 1);
        anna.Do(layer.Prefill, 1);
        anna.Do(layer.Open, 3);
        Assert.Contains("Hello!", anna.Get(() => layer.FindAll<Label>().Where(label => label.IsActive).Select(label => label.Text).ToArray()));
    }

    static string GetNotice() => StateManager.I.ShowingPopups.OfType<SocialPopUpNotice>().Single().Find<Label>()!.Text;

    [Fact]
    public void Player_stays_in_their_team_if_the_other_one_no_longer_accepts_them()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        FoundTeam(anna);
        FoundTeam(bob);
        var bobsTeamId = bob.Get(() => SocialAccountData.GuildId);
        Join(bob, anna);
        anna.Do(() => SocialGuildManager.I.UpdateGuildInfo(SocialAccountData.GuildId, new() { ["levelRequire"] = "45" }), 3);
        ConfirmTeamChange(bob);
        Assert.Equal(bobsTeamId, bob.Get(() => SocialAccountData.GuildId));
    }

    [Fact]
    public void Team_search_ignores_accents_and_case_and_lists_other_teams_below()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob"), eve = AddPlayer("Eve");
        anna.Do(() => SocialGuildManager.I.CreateGuild(new() { ["name"] = "Mañana Maybe" }), 3);
        bob.Do(() => SocialGuildManager.I.CreateGuild(new() { ["name"] = "Zebras" }), 3);
        var teamSearch = eve.Get(() =>
        {
            var search = new TeamSearch();
            StateManager.I.Add(new Canvas { Children = [search] });
            return search;
        });
        eve.Do(() => teamSearch.FindAll<InputField>().Single().Text = "manana");
        eve.Do(() => teamSearch.FindAll<RoundButton>().Single().Click(), 1);
        Assert.Equal(["Mañana Maybe", "Zebras"],
            eve.Get(() => teamSearch.FindAll<ListView<GuildInfo>>().Single().Items.Select(team => team.Name).ToArray()));
    }

    [Fact]
    public void Team_with_real_players_is_listed_before_others_of_the_same_name()
    {
        static GuildInfo Team(string name, params string[] members) => new(name, name, "", new(new(Collections.Guild, "t"), null))
        {
            Members = [.. members.Select(id => new MemberInfo(id, "", default, id, 30, 0))],
        };
        GuildInfo[] teams = [Team("Night Owls", "n1", "n2", "n3"), Team("night owls", "n4", "u1"), Team("Night Owls II", "u2"), Team("Roses", "u3")];
        Assert.Equal(["night owls", "Night Owls", "Night Owls II", "Roses"], TeamSearch.Sort(teams).Select(team => team.Name));
    }

    [Fact]
    public void Repeated_taps_give_and_pay_each_gift_once()
    {
        var key = new DeviceKey();
        Player anna = AddPlayer("Anna", key), bob = AddPlayer("Bob"), eve = AddPlayer("Eve");
        FoundTeam(anna);
        Join(bob, anna);
        Join(eve, anna);
        var secondWindow = AddPlayer("Anna", key, coins: 0);
        Player[] windows = [anna, secondWindow];
        anna.Do(() =>
        {
            TeamChat.I.RequestGift(TeamGift.Coins);
            TeamChat.I.RequestGift(TeamGift.Coins);
        }, 1);
        foreach (var window in windows)
        {
            window.Wait(1);
            Assert.True(window.Get(() => TeamChat.GetTimeToNextRequest(TeamGift.Coins) > TimeSpan.FromHours(23)));
        }

        Player[] helpers = [bob, eve];
        foreach (var helper in helpers) helper.Wait(1);
        // Both players help before their games are notified of the other's help.
        foreach (var helper in helpers)
            helper.Do(() =>
            {
                var request = TeamChat.I.Lines.Single(line => line.Kind == ChatKind.GiftRequest);
                for (var i = 0; i < 10; i++) TeamChat.I.Help(request);
            });
        foreach (var helper in helpers) helper.Wait(1);
        foreach (var window in windows) window.Wait(1);
        Assert.Equal([2, 2], windows.Select(window => window.Get(() => SocialMailManager.I.Gifts.Count)));
        // Anna claims the gifts in both windows, before either is notified of the other's claim.
        foreach (var window in windows)
            window.Do(() =>
            {
                var gifts = SocialMailManager.I.Gifts;
                for (var i = 0; i < 10; i++) SocialMailManager.I.Claim(Overlay.I, gifts);
            });
        foreach (var window in windows) window.Wait(3);
        Assert.Equal(500 + 40, windows.Sum(window => window.Get(() => Stock.Coins.Count)));
        Assert.Equal([0, 0], windows.Select(window => window.Get(() => SocialMailManager.I.Gifts.Count)));
    }

    [Fact]
    public void Request_that_expired_while_the_computer_slept_disappears_instead_of_failing()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        FoundTeam(anna);
        Join(bob, anna);
        anna.Do(() => TeamChat.I.RequestGift(TeamGift.Coins), 1);
        bob.Wait(1);
        var request = bob.Get(() => TeamChat.I.Lines.Single(line => line.Kind == ChatKind.GiftRequest));
        cloudClock.Advance(TimeSpan.FromHours(25));
        bob.Sleep(TimeSpan.FromHours(25));
        bob.Do(() => TeamChat.I.Help(request), 1);
        Assert.Equal(("This request has expired", true),
            bob.Get(() => (Overlay.I.Find<Toast>()!.Find<Label>()!.Text, TeamChat.I.CanHelp(request))));
    }

    [Fact]
    public void Hearts_from_the_team_are_paid_once_even_if_the_answer_to_the_claim_is_lost()
    {
        var anna = AddPlayerWithHeartAndCoins();
        (anna.Cloud.RequestsBeforeFailure, anna.Cloud.LosesAnswer) = (0, true);
        anna.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), 1);
        Assert.Equal((0, 500), anna.Get(() => (GameData.GetHeart(), Stock.Coins.Count)));
        for (var signIn = 0; signIn < 2; signIn++) anna.Do(() => SocialListener.I.OnLoggedIn!(true), 1);
        Assert.Equal((1, 500), anna.Get(() => (GameData.GetHeart(), Stock.Coins.Count)));
        anna.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), 2);
        Assert.Equal((1, 520), anna.Get(() => (GameData.GetHeart(), Stock.Coins.Count)));
    }

    [Fact]
    public void Failed_attempt_to_found_a_team_costs_nothing()
    {
        var anna = AddPlayer("Anna");
        anna.Do(() => SocialGuildManager.I.CreateGuild(new() { ["name"] = "ab" }), 3);
        Assert.Equal((1500, false), anna.Get(() => (Stock.Coins.Count, SocialAccountData.HasGuild)));

        anna.Cloud.IsOffline = true;
        FoundTeam(anna);
        Assert.Equal((1500, SocialPopUpNotice.OfflineText), anna.Get(() => (Stock.Coins.Count, GetNotice())));
        anna.Cloud.IsOffline = false;
        anna.Do(() => UserManager.I.LoadUser(), 1);
        anna.Do(() => OwnTeam.I.Reload(), 1);
        Assert.Equal((1500, false), anna.Get(() => (Stock.Coins.Count, SocialAccountData.HasGuild)));

        anna.Do(() => Stock.Coins.Set(999));
        FoundTeam(anna);
        Assert.Equal((999, false), anna.Get(() => (Stock.Coins.Count, SocialAccountData.HasGuild)));
    }

    [Theory]
    [InlineData(CloudClient.Unreachable, true, 520, 0)]
    [InlineData(CloudClient.Unreachable, false, 500, 1)]
    [InlineData("The cloud cannot do this now", false, 500, 1)]
    public void Gift_whose_claim_fails_is_paid_later_or_can_be_claimed_again(string error, bool isClaimExecuted, int coins, int giftCount)
    {
        var anna = AddPlayerWithGift();
        (anna.Cloud.RequestsBeforeFailure, anna.Cloud.LosesAnswer, anna.Cloud.Error) = (0, isClaimExecuted, error);
        anna.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), 1);
        Assert.Equal((500, error == CloudClient.Unreachable),
            anna.Get(() => (Stock.Coins.Count, SocialMailManager.I.Gifts.All(SocialMailManager.I.IsWaiting))));
        for (var signIn = 0; signIn < 2; signIn++) anna.Do(() => SocialListener.I.OnLoggedIn!(true), 1);
        Assert.Equal((coins, giftCount), anna.Get(() => (Stock.Coins.Count, SocialMailManager.I.Gifts.Count)));
    }

    [Fact]
    public void All_gifts_of_a_full_mailbox_are_claimed_at_once()
    {
        using var folder = new TemporaryFolder();
        var database = new SqliteDatabase(folder.GetPath("cloud.db"));
        using var sharedHost = new CloudHost(database, time: new ManualClock());
        using var anna = new Player(sharedHost, "Anna", new(), coins: 0, clockOffset: default);
        var userId = anna.Get(() => SocialAccountData.UserID);
        using (var store = new Store(database, new ManualClock()))
        {
            store.Begin();
            for (var i = 0; i < 30; i++)
                store.Write(new("UserMail", $"gift{i}"),
                    new() { ["uid"] = userId, ["GiftMails"] = new List<object?> { new Fields { ["nameGift"] = "coin", ["countGift"] = 20 } } });
            store.Commit();
        }
        // Without a thread of its own, the cloud notices changes only when it gets a request.
        anna.Do(() => UserManager.I.LoadUser(), 1);
        anna.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), 1.5f);
        Assert.Equal((600, 600, 0),
            anna.Get(() => (Stock.Coins.Count, Overlay.I.Find<RewardView>()?.Reward.Quantity, SocialMailManager.I.Gifts.Count)));
    }

    [Fact]
    public void Unfinished_claim_of_another_account_does_not_block_gifts()
    {
        var anna = AddPlayerWithGift();
        anna.Do(() => new Stored<string>("SocialMail_Claim", "", StorageScope.LocalProgress).Value = "eve/mail/coin");
        anna.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), 2);
        Assert.Equal(520, anna.Get(() => Stock.Coins.Count));
    }

    [Fact]
    public void Gift_shows_the_new_name_of_its_sender()
    {
        var anna = AddPlayerWithGift();
        players[1].Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Robert" }), 1);
        anna.Wait(1);
        var mailBox = anna.Get(() => StateManager.I.Open(new StateMailBox()));
        anna.Wait(1);
        Assert.Contains("Robert", anna.Get(() => mailBox.FindAll<Label>().Select(label => label.Text).ToArray()));
    }

    [Fact]
    public void Gift_is_paid_even_if_the_mailbox_is_closed_at_once()
    {
        var anna = AddPlayerWithGift();
        anna.Do(() =>
        {
            var mailBox = StateManager.I.Open(new StateMailBox());
            mailBox.FindAll<PushButton>().Single(button => button.Text == "CLAIM ALL").Click();
            mailBox.Close();
        }, 2);
        Assert.Equal(520, anna.Get(() => Stock.Coins.Count));
    }

    [Fact]
    public void Failed_chat_message_is_marked_and_sent_again_without_duplicates()
    {
        var anna = AddPlayer("Anna");
        FoundTeam(anna);
        anna.Cloud.IsOffline = true;
        anna.Do(() => TeamChat.I.Send("Hello"), 1);
        anna.Cloud.IsOffline = false;
        var line = anna.Get(() => TeamChat.I.Lines.Single());
        Assert.True(line.HasFailed);
        anna.Do(() => TeamChat.I.SendAgain(line), 1);

        // This message reaches the cloud, and only the answer is lost.
        (anna.Cloud.IsOffline, anna.Cloud.LosesAnswer) = (true, true);
        anna.Do(() => TeamChat.I.Send("Hello"), 1);
        Assert.Equal([("Hello", false), ("Hello", false)], anna.Get(() => TeamChat.I.Lines.Select(line => (line.Text, line.HasFailed)).ToArray()));
    }

    [Theory]
    [InlineData(false, "Too many messages")]
    [InlineData(true, "You cannot write messages")]
    public void Player_is_told_why_the_cloud_accepts_no_more_messages(bool isMuted, string reason)
    {
        using var folder = new TemporaryFolder();
        using var strictHost = new CloudHost(new SqliteDatabase(folder.GetPath("cloud.db")), new() { MaxMessagesPerPlayer = 1 }, new ManualClock());
        using var anna = new Player(strictHost, "Anna", new(), coins: 1500, clockOffset: default);
        FoundTeam(anna);
        if (isMuted) Assert.True(BanList.Messages.TryToggle(new SqliteDatabase(folder.GetPath("cloud.db")), "Anna", out _));
        for (var i = 0; i < 2; i++) anna.Do(() => TeamChat.I.Send("Hello"), 0.5f);
        Assert.StartsWith(reason, anna.Get(() => Overlay.I.Find<Toast>()!.Find<Label>()!.Text));
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void Messages_and_gift_requests_of_a_muted_or_deleted_player_disappear_from_other_devices(bool isMuted, bool isOffline)
    {
        using var folder = new TemporaryFolder();
        var path = folder.GetPath("cloud.db");
        using var sharedHost = new CloudHost(new SqliteDatabase(path), time: new ManualClock());
        using var anna = new Player(sharedHost, "Anna", new(), coins: 1500, clockOffset: default);
        using var bob = new Player(sharedHost, "Bob", new(), coins: 1500, clockOffset: default);
        FoundTeam(anna);
        Join(bob, anna);
        bob.Do(() => TeamChat.I.Send("An insult"), 1);
        bob.Do(() => TeamChat.I.RequestGift(TeamGift.Coins), 1);
        anna.Do(() => TeamChat.I.RequestGift(TeamGift.Coins), 1);
        bob.Wait(1);
        bob.Do(() => TeamChat.I.Help(TeamChat.I.Lines[^1]), 1);
        anna.Wait(1);
        Assert.Equal([ChatKind.Notice, ChatKind.Message, ChatKind.GiftRequest, ChatKind.GiftRequest, ChatKind.Gift],
            anna.Get(() => TeamChat.I.Lines.Select(line => line.Kind).ToArray()));
        if (isOffline) anna.Do(() => ChatManager.I.StopListening());
        if (isMuted) Assert.True(BanList.Messages.TryToggle(new SqliteDatabase(path), "Bob", out _));
        else bob.Do(() => UserManager.I.DeleteAccount(), 1);
        anna.Do(() => TeamChat.I.Listen(), 1);
        anna.Do(() => TeamChat.I.Send("Hello"), 1);
        // The gift is Anna's now, but does not tell who has sent it.
        Assert.Equal(["asked for coins", "Your team", "Hello"], anna.Get(() => TeamChat.I.Lines.Select(line => line.Text).ToArray()));
        anna.Do(() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts), 2);
        Assert.Equal(520, anna.Get(() => Stock.Coins.Count));
    }

    [Fact]
    public void Card_of_a_deleted_player_closes()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        var person = new Person(bob.Get(() => SocialAccountData.UserID), "Bob", "SE", Portrait.Default, 33);
        bool StaysOpen()
        {
            var card = anna.Get(() => SocialPopUpManager.ShowPopUp(new PlayerCard(person)));
            anna.Wait(1);
            var isOpen = card.IsAlive;
            anna.Do(card.Close, 1);
            return isOpen;
        }
        Assert.True(StaysOpen());
        bob.Do(() => UserManager.I.DeleteAccount(), 1);
        Assert.False(StaysOpen());
        bob.Do(() => LoginManager.I.SignIn(SignInType.Guest, accountId: "Bob"), 1);
        Assert.Equal(person.Id, bob.Get(() => SocialAccountData.UserID));
        Assert.False(StaysOpen());
    }

    [Fact]
    public void Message_can_arrive_in_the_open_chat_while_the_game_restarts()
    {
        Player anna = AddPlayer("Anna"), bob = AddPlayer("Bob");
        FoundTeam(anna);
        Join(bob, anna);
        anna.Do(() =>
        {
            Game.Current.Root.Add(new Canvas { Children = [new ChatView { IsOpen = true }] });
            Storage.I.Close();
        });
        bob.Do(() => TeamChat.I.Send("Hello"), 1);
        anna.Wait(1);
        Assert.Equal("Hello", anna.Get(() => TeamChat.I.Lines[^1].Text));
    }

    [Fact]
    public void Chat_stays_readable_while_the_server_cannot_load_it()
    {
        using var folder = new TemporaryFolder();
        var database = new SqliteDatabase(folder.GetPath("cloud.db"));
        using var sharedHost = new CloudHost(database, time: new ManualClock());
        using var anna = new Player(sharedHost, "Anna", new(), coins: 1500, clockOffset: default);
        FoundTeam(anna);
        anna.Do(() => TeamChat.I.Send("Hello"), 1);
        anna.Do(() => ChatManager.I.StopListening());
        using (var connection = database.Open())
        using (var command = connection.CreateCommand())
        {
            // SQLite can read this, but the server cannot.
            command.CommandText = "update documents set data = replace(data, '\"message\":', 'message:') where collection = 'UserChat'";
            Assert.Equal(1, command.ExecuteNonQuery());
        }
        anna.Do(() => TeamChat.I.Listen(), 1);
        Assert.Equal(["Hello"], anna.Get(() => TeamChat.I.Lines.Select(line => line.Text).ToArray()));
        Assert.Single(anna.Get(() => ChatManager.I.GetHistory(SocialAccountData.GuildId)));
    }

    [Fact]
    public void Required_level_of_a_team_is_limited_to_its_range_and_to_the_founders_level()
    {
        var anna = AddPlayer("Anna");
        foreach (var (ownLevel, typedLevel, expectedLevel) in new[] { (30, "45", "30"), (30, "10", "21"), (30, "x", "21"), (60, "55", "50") })
            Assert.Equal(expectedLevel, anna.Get(() =>
            {
                GameData.SetLevel(ownLevel - 1);
                var field = SocialPopUpManager.ShowPopUp(new TeamForm()).FindAll<InputField>().Last();
                field.BeginEdit();
                field.Text = typedLevel;
                field.EndEdit();
                return field.Text;
            }));
    }

    [Fact]
    public void Editing_a_team_keeps_a_required_level_above_that_of_its_admin()
    {
        var anna = AddPlayer("Anna");
        Assert.Equal("45", anna.Get(() =>
        {
            var form = SocialPopUpManager.ShowPopUp(new TeamForm(new("roses", "Roses", "", null!) { RequiredLevel = 45 }));
            foreach (var sign in "−++") form.FindAll<PushButton>().Single(button => button.Text == $"{sign}").Click();
            return form.FindAll<InputField>().Last().Text;
        }));
    }

    [Theory]
    [InlineData(21, false, false)]
    [InlineData(22, false, true)]
    public void Buttons_for_the_required_level_are_disabled_at_its_limits(int ownLevel, bool canLower, bool canRaise)
    {
        var anna = AddPlayer("Anna");
        Assert.Equal((canLower, canRaise), anna.Get(() =>
        {
            GameData.SetLevel(ownLevel - 1);
            var buttons = SocialPopUpManager.ShowPopUp(new TeamForm()).FindAll<PushButton>().ToDictionary(button => button.Text);
            return (buttons["−"].Interactable, buttons["+"].Interactable);
        }));
    }

    [Fact]
    public void Cooldown_of_gift_requests_also_applies_to_another_account_on_the_device()
    {
        var key = new DeviceKey();
        foreach (var (name, isOffered, expected) in new[]
        {
            ("Anna", true, "Your team has been asked"), ("Bella", false, "It is too early to ask again"),
        })
        {
            var player = AddPlayer(name, key);
            FoundTeam(player);
            Assert.Equal(isOffered, player.Get(() => TeamChat.GetTimeToNextRequest(TeamGift.Coins) <= TimeSpan.Zero));
            // Servers of earlier versions do not tell when the next request is possible.
            player.Do(() => UserManager.I.UpdateCurrentUser(new() { ["giftRequests"] = Marker.Delete }));
            player.Do(() => TeamChat.I.RequestGift(TeamGift.Coins), 0.5f);
            Assert.Equal(expected, player.Get(() => Overlay.I.Find<Toast>()!.Find<Label>()!.Text));
            Assert.True(player.Get(() => TeamChat.GetTimeToNextRequest(TeamGift.Coins) > TimeSpan.FromHours(23)));
        }
    }

    [Theory]
    [InlineData(23.9, 0)]
    [InlineData(24, 0)]
    [InlineData(23.9, 5)]
    [InlineData(24, -5)]
    public void Next_gift_request_is_offered_after_a_day_in_the_cloud_whatever_the_clock_of_the_device_says(double hours, int clockChangeInDays)
    {
        var anna = AddPlayer("Anna");
        FoundTeam(anna);
        anna.Do(() => TeamChat.I.RequestGift(TeamGift.Coins), 1);
        cloudClock.Advance(TimeSpan.FromHours(hours));
        anna.Sleep(TimeSpan.FromHours(hours), TimeSpan.FromDays(clockChangeInDays));
        Assert.Equal(hours >= 24, anna.Get(() => TeamChat.GetTimeToNextRequest(TeamGift.Coins) <= TimeSpan.Zero));
        anna.Do(() => TeamChat.I.RequestGift(TeamGift.Coins), 1);
        Assert.Equal(hours >= 24, anna.Get(() => TeamChat.GetTimeToNextRequest(TeamGift.Coins) > TimeSpan.FromHours(23)));
    }

    [Fact]
    public void Gift_request_from_when_the_clouds_clock_was_ahead_does_not_delay_the_next_one()
    {
        var (key, clock) = (new DeviceKey(), new ManualClock());
        using var ownHost = new CloudHost(new SqliteDatabase(), time: clock);
        using var phone = new Player(ownHost, "Anna", key, coins: 1500, clockOffset: default);
        clock.UtcNow += TimeSpan.FromDays(3);
        FoundTeam(phone);
        phone.Do(() => TeamChat.I.RequestGift(TeamGift.Hearts), 1);
        clock.UtcNow -= TimeSpan.FromDays(3);
        using var laptop = new Player(ownHost, "Anna", key, coins: 0, clockOffset: default);
        phone.Do(() => TeamChat.I.Send("Hello"), 1);
        laptop.Wait(1);
        foreach (var device in new[] { phone, laptop })
            Assert.Equal((2, TimeSpan.Zero), device.Get(() => (TeamChat.I.Lines.Count, TeamChat.GetTimeToNextRequest(TeamGift.Hearts))));
    }

    /// <summary>The player has linked a device and kept its less advanced garden.</summary>
    [Fact]
    public void Team_stays_open_to_a_member_whose_level_is_too_low_for_new_members()
    {
        var anna = AddPlayer("Anna");
        anna.Do(() => GameData.SetLevel(4));
        Assert.Equal(PlaceholderReason.Locked, anna.Get(TeamRules.FindObstacle));
        anna.Do(() => GameData.SetLevel(33));
        FoundTeam(anna);
        anna.Do(() => GameData.SetLevel(4));
        Assert.Null(anna.Get(TeamRules.FindObstacle));
    }

    [Fact]
    public void Players_without_a_team_are_invited_at_most_every_five_days()
    {
        var anna = AddPlayer("Anna");
        foreach (var (hours, isInvited) in new[] { (0, true), (0, false), (119, false), (2, true), (1, false) })
            Assert.Equal(isInvited, anna.Get(() =>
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
    public void Unlocked_teams_are_announced_after_the_level_and_on_the_home_screen(string name)
    {
        var anna = AddPlayer("Anna");
        if (name.Length == 0) anna.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = Marker.Delete }), 1);
        Assert.True(anna.Get(() => HomePopupSequence.I.AnnounceNext()));
        anna.Do(() => StateManager.I.ShowFirst("Home", callsOnEnter: true), 4);
        Assert.True(anna.Get(() => StateManager.I.IsShowingPopUp(StateGuildAutoShow.Id)));
        Assert.False(anna.Get(() => HomePopupSequence.I.AnnounceNext()));
    }

    /// <summary>A player with a game of their own, whose services can only be called in <see cref="Do"/>.</summary>
    sealed class Player : IDisposable
    {
        readonly FreshGame fresh = new();

        public Player(CloudHost host, string name, DeviceKey key, int coins, TimeSpan clockOffset)
        {
            fresh.Clock.UtcNow += clockOffset;
            fresh.Game.Register<ICloud>(Cloud = new(new(host, key)));
            GameData.SetLevel(33);
            Stock.Coins.Set(coins);
            FirebaseManager.I.WhenInitialized(() => LoginManager.I.SignIn(SignInType.Guest, accountId: name));
            Wait(1);
            Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = name, ["country"] = "SE" }), 1);
            Do(() => OwnTeam.I.Reload(), 1);
        }

        public FailingCloud Cloud { get; }

        public void Dispose() => fresh.Dispose();

        public void Wait(float seconds) => fresh.Input.Wait(seconds);

        /// <summary>Lets time pass without a frame.</summary>
        /// <param name="clockChange">Time by which the device's clock is set ahead meanwhile.</param>
        public void Sleep(TimeSpan time, TimeSpan clockChange = default)
        {
            fresh.Clock.Advance(time);
            fresh.Clock.UtcNow += clockChange;
        }

        /// <summary>Executes the action in the next frame, and runs the game for this many seconds.</summary>
        public void Do(Action action, float seconds = 0)
        {
            fresh.Game.Post(action);
            Wait(seconds);
        }

        public T Get<T>(Func<T> getValue)
        {
            T value = default!;
            Do(() => value = getValue());
            return value;
        }
    }
}
