using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Tests changes to a team, and claims of gifts, while the connection fails.</summary>
public sealed class TeamChangeTests : IDisposable
{
    const int Coins = 3000, Level = 33;

    readonly CloudHost host = new(new SqliteDatabase());
    readonly TestDevice anna, bob;

    public TeamChangeTests()
    {
        (anna, bob) = (new(host, Level), new(host, Level));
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
    [InlineData("found", 1000)]
    [InlineData("edit", 200)]
    [InlineData("join", 0)]
    [InlineData("change", 0)]
    [InlineData("leave", 0)]
    [InlineData("remove", 0)]
    public void Coins_are_spent_once_or_not_at_all_wherever_the_connection_fails(string change, int price)
    {
        var (failureCount, successCount) = (0, 0);
        foreach (var losesAnswer in new[] { false, true })
        {
            var hasFailed = true;
            for (var step = 0; hasFailed; step++)
            {
                Prepare(change);
                hasFailed = false;
                (anna.Cloud.OnFailure, anna.Cloud.LosesAnswer, anna.Cloud.RequestsBeforeFailure) = (() => hasFailed = true, losesAnswer, step);
                Execute(change);
                anna.Cloud.RequestsBeforeFailure = -1;
                var notice = anna.Do(() => StateManager.I.ShowingPopups.OfType<SocialPopUpNotice>().SingleOrDefault()?.Find<Label>()!.Text ?? "");
                anna.Do(SocialPopUpManager.HideAllPopUp, 5);
                anna.Do(() => OwnTeam.I.Reload(clearsCache: true), 1);

                var isDone = IsDone(change);
                Assert.Equal(Coins - (isDone ? price : 0), anna.Do(() => Stock.Coins.Count));
                Assert.Equal(anna.Do(() => SocialAccountData.GuildId), anna.Do(() => OwnTeam.I.Info?.Id ?? ""));
                Assert.False(anna.Do(() => RestorePanel.I.Visible || StateManager.I.IsInputBlocked));
                Assert.True(notice.StartsWith("The server does not answer", StringComparison.Ordinal) || isDone == (notice.Length == 0),
                    $"{losesAnswer} {step}: {isDone}, \"{notice}\"");
                if (hasFailed) failureCount++;
                if (isDone) successCount++;
            }
        }
        Assert.True(failureCount >= 4 && successCount >= 3, $"{failureCount} breaks, done {successCount} times");
    }

    [Theory]
    [InlineData("found", 1000)]
    [InlineData("edit", 200)]
    public void Repeated_attempts_without_a_connection_cost_nothing(string change, int price)
    {
        Prepare(change);
        anna.Cloud.IsOffline = true;
        for (var i = 0; i < 3; i++)
        {
            Execute(change);
            anna.Do(SocialPopUpManager.HideAllPopUp, 1);
        }
        anna.Cloud.IsOffline = false;
        anna.Do(() => OwnTeam.I.Reload(clearsCache: true), 2);
        Assert.Equal(Coins, anna.Do(() => Stock.Coins.Count));
        Execute(change);
        Assert.Equal((true, Coins - price), (IsDone(change), anna.Do(() => Stock.Coins.Count)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Player_gets_the_team_or_the_coins_once_the_connection_is_back(bool isFounded)
    {
        Prepare("found");
        anna.Do(() => { SocialPopUpManager.ShowPopUp(new TeamForm()); }, 1);
        LoseConnection(anna, losesAnswer: isFounded);
        Execute("found");
        anna.Do(() => { }, 2);
        var notice = anna.Do(() => Assert.IsType<SocialPopUpNotice>(Assert.Single(StateManager.I.ShowingPopups)).Find<Label>()!.Text);
        Assert.EndsWith("As soon as it does, you get your team, or your coins back.", notice);
        anna.Cloud.IsOffline = false;
        anna.Do(() => { }, 5);
        Assert.Equal((isFounded, Coins - (isFounded ? 1000 : 0)), anna.Do(() => (OwnTeam.I.Info is not null, Stock.Coins.Count)));
    }

    [Fact]
    public void Player_is_told_that_leaving_the_team_has_failed()
    {
        Prepare("change");
        anna.Cloud.IsOffline = true;
        Execute("leave");
        Assert.True(anna.Do(() => StateManager.I.ShowingPopups.Any(popUp => popUp is SocialPopUpNotice) && OwnTeam.I.Info is not null));
    }

    [Theory]
    [InlineData("remove", "Somebody else will lead your team")]
    [InlineData("leave", "")]
    [InlineData("edit", "Your team and its chat will be gone")]
    public void Player_is_told_what_leaving_means_for_the_team(string preparation, string warning)
    {
        Prepare(preparation);
        string GetWarnings(Func<LostTeam, TeamConfirmation> create) => anna.Do(() =>
            string.Concat(create(LostTeam.Current!).FindAll<Label>().Select(label => label.Text).Where(text => text.Contains("will"))));
        Assert.Equal((warning, warning), (GetWarnings(TeamConfirmation.Leave), GetWarnings(lost => TeamConfirmation.Change(lost, lost.Team))));
    }

    [Fact]
    public void Gift_claimed_while_the_result_of_the_previous_claim_is_checked_is_paid()
    {
        FoundTeam(bob);
        Join(anna, bob);
        foreach (var gift in new[] { TeamGift.Coins, TeamGift.Hearts })
        {
            anna.Do(() => TeamChat.I.RequestGift(gift), 1);
            bob.Do(() => { }, 1);
            bob.Do(() => TeamChat.I.Help(TeamChat.I.Lines.Last(line => line.Kind == ChatKind.GiftRequest)), 1);
        }
        var hearts = anna.Do(GameData.GetHeart);
        void Claim(int giftIndex) => SocialMailManager.I.Claim(Overlay.I, SocialMailManager.I.Gifts[giftIndex]);
        Assert.Equal(2, anna.Do(() => SocialMailManager.I.Gifts.Count));
        (anna.Cloud.RequestsBeforeFailure, anna.Cloud.LosesAnswer) = (0, true);
        anna.Do(() => Claim(0), 1);
        var coins = anna.Do(() => Stock.Coins.Count);
        anna.Do(() =>
        {
            SocialListener.I.OnLoggedIn?.Invoke(true);
            Claim(0);
        }, 3);
        Assert.Equal((coins + 20, hearts + 1, 0), anna.Do(() => (Stock.Coins.Count, GameData.GetHeart(), SocialMailManager.I.Gifts.Count)));
    }

    /// <summary>Creates the teams and members that the change requires.</summary>
    void Prepare(string change)
    {
        foreach (var device in new[] { anna, bob })
        {
            if (device.Do(() => SocialAccountData.HasGuild)) device.Do(() => SocialGuildManager.I.LeaveGuild(), 2);
            device.Do(() => Stock.Coins.Set(Coins));
        }
        if (change is "join" or "change" or "leave") FoundTeam(bob);
        if (change is "edit" or "change" or "remove") FoundTeam(anna);
        if (change == "leave") Join(anna, bob);
        if (change == "remove") Join(bob, anna);
        anna.Do(() => Stock.Coins.Set(Coins));
    }

    [Fact]
    public void Player_is_told_about_a_removal_but_not_about_a_start_with_another_cloud()
    {
        using var otherHost = new CloudHost(new SqliteDatabase());
        Prepare("leave");
        var (team, account) = (anna.Do(() => SocialAccountData.GuildId), anna.Account);
        Assert.Equal(("", 0), Visit(otherHost));
        Assert.Equal((team, 0), Visit(host));
        Assert.Equal(("", 0), Visit(otherHost));
        bob.Do(() => SocialGuildManager.I.KickMember(account), 5);
        // The notice returns until the player has confirmed it.
        for (var visit = 0; visit < 2; visit++) Assert.Equal(("", 1), Visit(host));
        anna.Press("OK", seconds: 1);
        Assert.Equal(("", 0), Visit(host));
    }

    [Fact]
    public void Player_is_not_told_about_a_removal_if_the_server_runs_with_a_backup_from_before_they_joined()
    {
        using var folder = new TemporaryFolder();
        using var server = new SimulatedServer(folder.GetPath("server"), new());
        anna.MoveTo(server.Host);
        anna.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE" }), 1);
        using var backup = server.RestoreTo(folder.GetPath("backup"));
        anna.Do(() => Stock.Coins.Set(Coins));
        FoundTeam(anna);
        var team = anna.Do(() => SocialAccountData.GuildId);
        Assert.Equal(("", 0), Visit(backup.Host));
        Assert.Equal("Anna", anna.Do(() => SocialAccountData.UserName));
        Assert.Equal((team, 0), Visit(server.Host));
    }

    /// <summary>Restarts Anna's game with this cloud. Returns the id of her team, and the number of notices on the home screen.</summary>
    (string, int) Visit(CloudHost cloud)
    {
        anna.MoveTo(cloud);
        anna.VisitHome();
        return anna.Do(() => (SocialAccountData.GuildId, StateManager.I.ShowingPopups.OfType<SocialPopUpNotice>().Count()));
    }

    /// <summary>Lets the connection break during the next request.</summary>
    static void LoseConnection(TestDevice device, bool losesAnswer)
    {
        (device.Cloud.RequestsBeforeFailure, device.Cloud.LosesAnswer) = (0, losesAnswer);
        device.Cloud.OnFailure = () => device.Cloud.IsOffline = true;
    }

    void Execute(string change)
    {
        var bobsAccount = bob.Account;
        if (change == "found") FoundTeam(anna);
        else if (change == "edit")
            anna.Do(() => SocialGuildManager.I.UpdateGuildInfo(SocialAccountData.GuildId, new() { ["description"] = "Cake", ["badgeId"] = "1", ["levelRequire"] = "22" }), 5);
        else if (change == "leave") anna.Do(() => SocialGuildManager.I.LeaveGuild(), 5);
        else if (change == "remove") anna.Do(() => SocialGuildManager.I.KickMember(bobsAccount), 5);
        else Join(anna, bob);
    }

    bool IsDone(string change) => anna.Do(() => change switch
    {
        "edit" => OwnTeam.I.Info!.Description == "Cake",
        "leave" => !SocialAccountData.HasGuild,
        "remove" => OwnTeam.I.Members.Count == 1,
        "change" => OwnTeam.I.Members.Count == 2,
        _ => SocialAccountData.HasGuild,
    });

    static void FoundTeam(TestDevice device) => device.Do(() => SocialGuildManager.I.CreateGuild(
        new() { ["name"] = "Roses", ["description"] = "Tea", ["badgeId"] = "3", ["levelRequire"] = "21" }), 5);

    static void Join(TestDevice device, TestDevice founder)
    {
        var team = founder.Do(() => OwnTeam.I.Info!);
        device.Do(() => SocialGuildManager.I.ApplyToGuild(team), 2);
        device.Do(() => StateManager.I.ShowingPopups.OfType<TeamConfirmation>().FirstOrDefault()?.FindAll<PushButton>().First().Click(), 5);
    }
}
