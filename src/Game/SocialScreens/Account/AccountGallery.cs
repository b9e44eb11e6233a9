using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;
using Trillium.Sync;

namespace Trillium.SocialScreens;

/// <summary>Gallery pictures of the profile and of signing in to an account.</summary>
static class AccountGallery
{
    /// <summary>Has the longest names that fit.</summary>
    static readonly AccountChange change = new("Bartholomäus Wolkenstein-Himmelreich von der Aue",
        new(GuildInfo.Read(new(new(Collection.UserGuild, "team"), new() { ["name"] = "Wildflower Wanderers" })), LostTeam.DeletionWarning));

    public static void Register(Gallery gallery)
    {
        gallery.Add("profile", () => Open(() => new StateProfile()));
        gallery.Add("profile-frames", () => Open(() => new StateProfile(), popUp => popUp.FindAll<SegmentedControl>().First().Select(1)));
        gallery.Add("profile-new", () => Open(() => new StateProfile(), isNamed: false));
        gallery.Add("profile-suggested-name", () => Open(() =>
        {
            Game.Current.Register(new StartOptions { Player = "Anna" });
            return new StateProfile();
        }, isNamed: false));
        gallery.Add("profile-linked", () => Open(() => new StateProfile(), popUp =>
        {
            LinkDevice();
            popUp.OnAppearAfterDismissHigherState();
        }));
        gallery.Add("account", () => Open(() => new StateAccount()));
        gallery.Add("account-code", () => Open(() => new SocialPopUpShowCode()));
        gallery.Add("account-code-used", () => Open(() => new SocialPopUpShowCode(), popUp => ((SocialPopUpShowCode)popUp).ShowLinked()));
        gallery.Add("account-type-code", () => Open(() => new SocialPopUpTypeCode()));
        gallery.Add("account-two-gardens", () => Open(() =>
            new SocialPopUpSwitchAccount(CreateGarden(23, 1250), CreateGarden(60, 8400), new("Bob", null))));
        gallery.Add("account-two-gardens-team", () => Open(() =>
            new SocialPopUpSwitchAccount(CreateGarden(60, 8400), CreateGarden(23, 1250), change), popUp => popUp.FindAll<Cell>().First().Click()));
        gallery.Add("account-link-team", () => Open(() => TeamConfirmation.Link(change)));
        gallery.Add("account-new", () => Open(() => new SocialPopUpNewAccount(change with { Name = "" })));
        gallery.Add("account-delete", () => Open(() => new SocialPopUpDeleteAccount()));
        gallery.Add("account-delete-linked", () => Open(() =>
        {
            LinkDevice();
            Game.Current.Register<ICloud>(new RemoteCloud("http://192.168.100.20:5200", new()));
            return new SocialPopUpDeleteAccount();
        }));
        gallery.Add("account-delete-really", () => Open(() => new SocialPopUpDeleteAccount(), popUp =>
        {
            var wordField = popUp.FindAll<InputField>().Single();
            wordField.BeginEdit();
            Game.Current.Focus!.HandleKeys(new FrameInput { TypedText = "confirm" });
            popUp.FindAll<PushButton>().First().Click();
        }));
        gallery.Add("account-deleted", () => Open(() =>
            new SocialPopUpNotice(AccountDeletionNotice.CreateText(hadName: true, "Roses of the Garden"))));
        gallery.Add("account-notice", () => Open(() => new SocialPopUpNotice()));
        gallery.Add("account-people", () => Open(() =>
        {
            SocialPopUpPeople.Ask(TestIdentityProvider.Names, _ => { });
            return null;
        }));
    }

    /// <summary>Pretends that a second device can open the account.</summary>
    static void LinkDevice() => UserManager.I.UpdateCurrentUser(new() { ["deviceCount"] = 2L });

    static GardenSnapshot CreateGarden(int level, int coins) => new(new() { ["level"] = $"{level}", ["diamond"] = $"{coins}" });

    static IEnumerator<Wait> Open(Func<SocialPopUp?> createPopUp, Action<SocialPopUp>? onOpened = null, bool isNamed = true)
    {
        LoginManager.I.Providers[SignInType.Device] = new DeviceCodeProvider();
        App.GameData.SetLevel(23);
        yield return Wait.For(isNamed ? SocialGallery.SignInWithTeam() : SocialGallery.SignIn(neighbourCount: 0));
        yield return Wait.For(Screens.ScreenGallery.GoHome());
        var popUp = createPopUp() is { } built ? SocialPopUpManager.ShowPopUp(built) : null;
        yield return Wait.Seconds(1.5f);
        if (popUp is not null) onOpened?.Invoke(popUp);
        yield return Wait.Seconds(0.5f);
    }
}
