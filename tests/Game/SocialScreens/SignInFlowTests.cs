using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;
using Trillium.SocialScreens;

namespace Trillium.Tests;

public sealed class SignInRoadTests : IDisposable
{
    const int OldLevel = 60, NewLevel = 20;

    readonly CloudHost host = new(new SqliteDatabase(), new());
    readonly TestDevice old, fresh;
    readonly string code;

    public SignInRoadTests()
    {
        old = new(host, OldLevel);
        fresh = new(host, NewLevel);
        code = old.ShowCode();
    }

    public void Dispose()
    {
        old.Dispose();
        fresh.Dispose();
        host.Dispose();
    }

    void TypeCode() => fresh.Do(() => { Game.Current.Scope.Run(SignInRoad.Walk(SignInType.Device)); });

    [Fact]
    public void A_code_opens_the_account_once_and_the_garden_comes_along()
    {
        TypeCode();
        fresh.AnswerAll(code);
        fresh.VisitHome();
        Assert.Equal((old.Account, OldLevel), (fresh.Account, fresh.Level));

        using var third = new TestDevice(host, NewLevel);
        third.Do(() => { Game.Current.Scope.Run(SignInRoad.Walk(SignInType.Device)); });
        third.AnswerAll(code);
        Assert.NotEqual(old.Account, third.Account);
    }

    void SignIn(TestDevice device, string person, int level)
    {
        device.Person = person;
        device.Do(() => { Game.Current.Scope.Run(SignInRoad.Walk(SignInType.Facebook)); });
        device.AnswerAll("");
        device.VisitHome();
        Assert.Equal(level, device.Level);
    }

    [Fact]
    public void Whoever_logs_out_reads_in_the_open_profile_that_the_garden_is_kept_here_alone()
    {
        SignIn(fresh, "Grace", NewLevel);
        var profile = fresh.Do(() => SocialPopUpManager.ShowPopUp(new StateProfile()));
        bool Says(string words) => fresh.Do(() => profile.FindAll<Label>().Any(label => label.Text == words));
        Assert.True(Says("Your garden is safe"));
        fresh.Do(() => SocialPopUpManager.ShowPopUp(new StateAccount()).FindAll<Control>().Single(way => way.Name == "E-mail").Click(), 1);
        Assert.False(Says("Your garden is safe"));
        Assert.True(Says("Only on this device"));
    }

    [Fact]
    public void Somebody_who_is_known_elsewhere_finds_their_garden_and_a_stranger_gets_an_account_with_the_present_one()
    {
        var (home, guest) = (old.Account, fresh.Account);
        SignIn(old, "Ada", OldLevel);
        Assert.Equal(home, old.Account);
        SignIn(fresh, "Ada", OldLevel);
        Assert.Equal(home, fresh.Account);
        SignIn(fresh, "Ben", OldLevel);
        Assert.DoesNotContain(fresh.Account, new[] { home, guest });
        SignIn(old, "Ada", OldLevel);
        Assert.Equal(home, old.Account);
    }

    [Fact]
    public void A_deleted_account_is_gone_with_its_garden_and_somebody_new_begins()
    {
        old.Do(() => UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna" }), seconds: 1);
        old.Do(() => { SocialPopUpManager.ShowPopUp(new SocialPopUpDeleteAccount()); }, seconds: 1);
        old.Do(() =>
        {
            var popUp = StateManager.I.ShowingPopups[^1];
            popUp.FindAll<InputField>().Single().Begin();
            Game.Current.Focus!.Take(new FrameInput { Typed = "Confirm" });
            popUp.FindAll<PushButton>().First().Click();
            popUp.FindAll<PushButton>().Last().Click();
        }, seconds: 6);
        Assert.Equal((1, ""), (old.Level, old.Do(() => SocialAccountData.UserName)));
        Assert.NotEmpty(old.Account);
    }

    /// <summary>Whatever breaks, the player is in the former account with the former garden, or in the other one with its garden.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Wherever_the_way_breaks_off_one_account_is_signed_in_with_its_own_garden(bool isClosed)
    {
        var other = old.Account;
        var (breaks, changes) = (0, 0);
        for (var step = 0; step == breaks; step++)
        {
            using var device = new TestDevice(host, NewLevel);
            var own = device.Account;
            var hasBroken = false;
            device.Cloud.Broken = () => hasBroken = true;
            device.Cloud.Left = step;
            device.Do(() => { Game.Current.Scope.Run(SignInRoad.Walk(SignInType.Device)); });
            device.AnswerAll(old.ShowCode(), () => isClosed && hasBroken);
            if (isClosed) device.Restart();
            device.VisitHome();
            device.VisitHome();
            var isThere = device.Account == other;
            Assert.Equal((isThere ? other : own, isThere ? OldLevel : NewLevel), (device.Account, device.Level));
            Assert.False(device.Do(() => RestorePanel.I.Visible || StateManager.I.IsShielded));
            if (hasBroken) breaks++;
            if (isThere) changes++;
        }
        Assert.True(breaks >= 5 && changes >= 2, $"{breaks} steps, {changes} changes");
    }
}
