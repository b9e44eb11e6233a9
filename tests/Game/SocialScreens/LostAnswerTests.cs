using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;
using Trillium.SocialScreens;

namespace Trillium.Tests;

/// <summary>Tests requests that the cloud executes, but whose answer never reaches the game.</summary>
public sealed class LostAnswerTests : IDisposable
{
    readonly CloudHost host = new(new SqliteDatabase());
    readonly TestDevice anna, bob;

    public LostAnswerTests()
    {
        (anna, bob) = (new(host, level: 33), new(host, level: 33));
        foreach (var (device, name) in new[] { (anna, "Anna"), (bob, "Bob") })
            device.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = name, ["country"] = "SE" }), 1);
    }

    public void Dispose()
    {
        anna.Dispose();
        bob.Dispose();
        host.Dispose();
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(false, 12)]
    [InlineData(true, 0)]
    [InlineData(true, 12)]
    public void Stars_count_once_if_the_answer_to_their_upload_is_lost(bool isGameKilled, int newStars)
    {
        static void PushStars() => Game.Current.Scope.Run(Rankings.I.Stars.Push());
        anna.Do(() => Rankings.I.Stars.Collect(30), 1);
        if (isGameKilled) anna.KillWhileAnswerIsLost(PushStars);
        else
        {
            (anna.Cloud.RequestsBeforeFailure, anna.Cloud.LosesAnswer) = (0, true);
            anna.Do(PushStars, 2);
        }
        anna.Do(() => Rankings.I.Stars.Collect(newStars));
        Assert.Equal(30 + newStars, CountStars());
    }

    [Fact]
    public void Stars_of_last_month_do_not_count_for_this_one_after_a_start_with_another_cloud()
    {
        using var otherHost = new CloudHost(new SqliteDatabase());
        anna.Do(() => Rankings.I.Stars.Collect(30), 1);
        anna.Cloud.RequestsBeforeFailure = 0;
        anna.Do(() => { Game.Current.Scope.Run(Rankings.I.Stars.Push()); }, 1);
        anna.MoveTo(otherHost);
        anna.Minimize(TimeSpan.FromDays(32));
        anna.Do(() => Rankings.I.Stars.Collect(5), 1);
        anna.MoveTo(host);
        Assert.Equal(5, CountStars());
    }

    int CountStars()
    {
        var stars = 0;
        anna.Do(() => { Game.Current.Scope.Run(Rankings.I.Stars.Load("", rows => stars = rows!.Single(row => row.IsOwn).Entry!.Value)); }, 2);
        return stars;
    }

    /// <summary>Sets the stored values that an earlier version left behind if it was closed while it waited for an answer.</summary>
    [Fact]
    public void Stars_and_team_fee_of_an_earlier_version_are_not_lost()
    {
        var coins = anna.Do(() => Stock.Coins.Count);
        anna.Do(() =>
        {
            foreach (var (key, text) in new[] { ("TeamFee", "1000"), ("TeamFee_Former", ""), ("TeamFee_Mark", "a1"), ("SSVAStars", "30") })
                Storage.I.SetText(key, text);
            Storage.I.SetText("StarsMonth", StarBoard.GetName(Game.Current.Time.GetUtcNow()));
        });
        anna.Restart();
        Assert.Equal((coins + 1000, 30), (anna.Do(() => Stock.Coins.Count), CountStars()));
        anna.Restart();
        Assert.Equal((coins + 1000, 30), (anna.Do(() => Stock.Coins.Count), CountStars()));
    }

    [Fact]
    public void Team_fee_is_not_returned_while_it_is_unknown_whether_the_team_exists()
    {
        anna.Do(() => Stock.Coins.Change(3000, "test"));
        var coins = anna.Do(() => Stock.Coins.Count);
        LoseConnection(losesAnswer: true);
        anna.Do(() => SocialGuildManager.I.CreateGuild(
            new() { ["name"] = "Roses", ["description"] = "Tea", ["badgeId"] = "3", ["levelRequire"] = "21" }), 3);
        (anna.Cloud.IsOffline, anna.Cloud.LosesAnswer, anna.Cloud.RequestsBeforeFailure) = (false, false, 1);
        // The connection is lost while the team and the user are loaded.
        anna.Cloud.OnFailure = () =>
        {
            (anna.Cloud.OnFailure, anna.Cloud.IsOffline) = (null, true);
            UserManager.I.LoadUser(_ => { });
        };
        anna.Do(() => { Game.Current.Scope.Run(OwnTeam.I.Load()); }, 1);
        Assert.Null(anna.Cloud.OnFailure);
        Assert.Equal(coins - 1000, anna.Do(() => Stock.Coins.Count));
    }

    [Fact]
    public void Team_fee_is_not_returned_by_a_cloud_that_does_not_know_the_team()
    {
        using var otherHost = new CloudHost(new SqliteDatabase());
        anna.Do(() => Stock.Coins.Change(3000, "test"));
        var coins = anna.Do(() => Stock.Coins.Count);
        LoseConnection(losesAnswer: true);
        anna.Do(() => SocialGuildManager.I.CreateGuild(
            new() { ["name"] = "Roses", ["description"] = "Tea", ["badgeId"] = "3", ["levelRequire"] = "21" }), 3);
        foreach (var cloud in new[] { otherHost, host })
        {
            anna.MoveTo(cloud);
            anna.VisitHome();
            Assert.Equal((cloud == host, coins - 1000), anna.Do(() => (SocialAccountData.HasGuild, Stock.Coins.Count)));
        }
    }

    [Fact]
    public void Team_fee_is_returned_even_if_the_player_has_entered_another_account_in_another_cloud()
    {
        using var otherHost = new CloudHost(new SqliteDatabase());
        anna.Do(() => Stock.Coins.Change(3000, "test"));
        var coins = anna.Do(() => Stock.Coins.Count);
        LoseConnection(losesAnswer: false);
        anna.Do(() => SocialGuildManager.I.CreateGuild(
            new() { ["name"] = "Roses", ["description"] = "Tea", ["badgeId"] = "3", ["levelRequire"] = "21" }), 3);
        anna.MoveTo(otherHost);
        anna.Do(() => Storage.I.LoadAccount(Storage.I.AccountValues, isOtherAccount: true));
        anna.MoveTo(host);
        anna.VisitHome();
        Assert.Equal((false, coins), anna.Do(() => (SocialAccountData.HasGuild, Stock.Coins.Count)));
    }

    [Fact]
    public void Gift_is_paid_even_if_the_game_is_killed_while_it_is_claimed()
    {
        var coinsBefore = ReceiveGift();
        anna.KillWhileAnswerIsLost(ClaimGifts);
        anna.Do(() => { }, 3);
        Assert.Equal(coinsBefore + 20, anna.Do(() => Stock.Coins.Count));
    }

    [Theory]
    [InlineData(true, 20, 0)]
    [InlineData(false, 0, 1)]
    public void Gift_claimed_while_the_connection_fails_is_paid_or_offered_again_once_it_is_back(bool isClaimExecuted, int coins, int giftCount)
    {
        var coinsBefore = ReceiveGift();
        (anna.Cloud.LosesAnswer, anna.Cloud.RequestsBeforeFailure) = (isClaimExecuted, 0);
        anna.Cloud.OnFailure = () => anna.Cloud.IsOffline = true;
        anna.Do(ClaimGifts, 5);
        // The gift stays in the mail, but cannot be claimed again yet.
        Assert.Equal((coinsBefore, true), anna.Do(() => (Stock.Coins.Count, SocialMailManager.I.Gifts.All(SocialMailManager.I.IsWaiting))));
        anna.Cloud.IsOffline = false;
        anna.Do(() => { }, 5);
        Assert.Equal((coinsBefore + coins, giftCount), anna.Do(() => (Stock.Coins.Count, SocialMailManager.I.Gifts.Count)));
    }

    [Fact]
    public void Gift_claimed_while_the_game_restarts_can_be_claimed_again()
    {
        var coinsBefore = ReceiveGift();
        anna.Do(() =>
        {
            Storage.I.Close();
            ClaimGifts();
        }, 1);
        anna.Restart();
        anna.Do(ClaimGifts, 2);
        Assert.Equal(coinsBefore + 20, anna.Do(() => Stock.Coins.Count));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Chat_message_that_was_not_sent_outlasts_the_game_unless_only_the_answer_was_lost(bool isAnswerLost)
    {
        using var otherHost = new CloudHost(new SqliteDatabase());
        FoundTeam();
        (anna.Cloud.IsOffline, anna.Cloud.LosesAnswer) = (true, isAnswerLost);
        anna.Do(() => TeamChat.I.Send("Hello"), 1);
        anna.MoveTo(otherHost);
        FoundTeam();
        Assert.Empty(anna.Do(() => TeamChat.I.Lines));
        anna.MoveTo(host);
        var line = anna.Do(() => TeamChat.I.Lines.Single());
        Assert.Equal(("Hello", !isAnswerLost), (line.Text, line.HasFailed));
        if (line.HasFailed) anna.Do(() => TeamChat.I.SendAgain(line), 1);
        anna.Restart();
        Assert.False(anna.Do(() => TeamChat.I.Lines.Single()).HasFailed);
    }

    [Fact]
    public void Old_chat_message_that_was_not_sent_is_deleted()
    {
        var clock = new ManualClock();
        using var otherHost = new CloudHost(new SqliteDatabase(), time: clock);
        anna.MoveTo(otherHost);
        FoundTeam();
        anna.Cloud.IsOffline = true;
        anna.Do(() => TeamChat.I.Send("Hello"), 1);
        clock.Advance(TimeSpan.FromHours(25));
        anna.Restart();
        Assert.Empty(anna.Do(() => TeamChat.I.Lines));
    }

    [Fact]
    public void Paid_gift_cannot_be_claimed_again_after_the_server_was_restored_from_a_backup()
    {
        ReceiveGift();
        var gifts = anna.Do(() => SocialMailManager.I.Gifts);
        anna.Do(ClaimGifts, 2);
        anna.Restart();
        anna.Do(() => MailListener.I.OnReloaded!(gifts));
        Assert.Equal((1, 0), (gifts.Count, anna.Do(() => SocialMailManager.I.Gifts.Count)));
    }

    [Fact]
    public void Messages_of_a_team_are_deleted_from_a_device_that_was_off_when_the_player_was_removed()
    {
        ReceiveGift();
        var (teamId, bobsUserId) = (anna.Do(() => OwnTeam.I.Info!.Id), bob.Account);
        Assert.NotEmpty(bob.Do(() => ChatManager.I.GetHistory(teamId)));
        bob.Restart(() => anna.Do(() => GuildManager.I.KickMember(bobsUserId, addToBlackList: false), 1));
        bob.Do(() => OwnTeam.I.Reload(), 1);
        Assert.Empty(bob.Do(() => ChatManager.I.GetHistory(teamId)));
    }

    [Fact]
    public void New_name_is_accepted_although_the_answer_is_lost()
    {
        var profile = anna.Do(() => SocialPopUpManager.ShowPopUp(new StateProfile()));
        anna.Do(() =>
        {
            profile.FindAll<InputField>().Single().Text = "Annabel";
            profile.Find<PortraitGrid>()!.FindAll<Control>().Last().Click();
            (anna.Cloud.RequestsBeforeFailure, anna.Cloud.LosesAnswer) = (0, true);
            profile.FindAll<PushButton>().Single(button => button.Text == "SAVE").Click();
        }, 2);
        Assert.Equal(("Annabel", 0), anna.Do(() => (SocialAccountData.UserName, StateManager.I.ShowingPopups.Count())));
    }

    [Fact]
    public void Saved_profile_keeps_its_country_although_the_account_could_not_be_loaded()
    {
        anna.Cloud.RequestsBeforeFailure = 0;
        var profile = anna.Do(() => SocialPopUpManager.ShowPopUp(new StateProfile()));
        anna.Do(() => profile.Find<PortraitGrid>()!.FindAll<Control>().Last().Click());
        anna.Press("SAVE", seconds: 1);
        anna.Restart();
        Assert.Equal("SE", anna.Do(() => SocialAccountData.UserCountry));
    }

    /// <summary>Lets Anna's connection break during the next request.</summary>
    void LoseConnection(bool losesAnswer)
    {
        (anna.Cloud.RequestsBeforeFailure, anna.Cloud.LosesAnswer) = (0, losesAnswer);
        anna.Cloud.OnFailure = () => anna.Cloud.IsOffline = true;
    }

    static void ClaimGifts() => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts);

    void FoundTeam() => anna.Do(() =>
    {
        Stock.Coins.Change(1000, "test");
        SocialGuildManager.I.CreateGuild(new() { ["name"] = "Roses", ["description"] = "Tea", ["badgeId"] = "3", ["levelRequire"] = "21" });
    }, 3);

    /// <summary>Puts a gift of coins from Bob in Anna's mail. Returns the number of coins that Anna has before she claims it.</summary>
    int ReceiveGift()
    {
        FoundTeam();
        var team = anna.Do(() => OwnTeam.I.Info!);
        bob.Do(() => SocialGuildManager.I.ApplyToGuild(team), 3);
        anna.Do(() => TeamChat.I.RequestGift(TeamGift.Coins), 1);
        bob.Do(() => { }, 1);
        bob.Do(() => TeamChat.I.Help(TeamChat.I.Lines.Last(line => line.Kind == ChatKind.GiftRequest)), 1);
        anna.Do(() => { }, 1);
        return anna.Do(() => Stock.Coins.Count);
    }
}
