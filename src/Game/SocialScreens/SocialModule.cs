using Trillium.App;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

static class SocialModule
{
    public static void Register()
    {
        TeamFee.ImportLegacy();
        StateManager.I.AddPopUp(StateProfile.Id, () => new StateProfile());
        StateManager.I.AddPopUp(StateSocial.Id, () => new StateSocial(new RankingLayer()));
        DeveloperPanel.I?.Add("Cloud", () => LoginManager.CurrentUser?.Id ?? "signed out",
            [("OPEN", () => DeveloperPanel.I!.CloseAndOpen(() => StateManager.I.Open(new SocialUIDemo())))]);
        SocialListener.I.OnLoggedIn += success =>
        {
            if (success) LastProfile.Update();
            CountryDetector.DetectCountry();
        };
        SocialListener.I.OnFoundDeleted += AccountDeletionNotice.Show;
        AccountDeletionNotice.ShowIfUnread();
        SocialListener.I.OnAccountChanged += () =>
        {
            // The scores and logouts stored on this device belong to the previous account.
            Rankings.I.ForgetSentScores();
            foreach (var provider in SignInConst.SignInProviderKeys.Keys) SocialAccountData.DidLogout(provider).Delete();
        };
        CountryDetector.DetectCountry();
        Game.Current.Register<SocialAdapter>(new GameSocialAdapter());
    }
}
