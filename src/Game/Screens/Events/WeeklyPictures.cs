using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>The weekly challenge at home, at several points of a week.</summary>
static class WeeklyPictures
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("weekly-list", () => AtHome(found: 22, then: Open));
        gallery.Add("weekly-start", () => AtHome(found: 0, then: Open));
        gallery.Add("weekly-late", () => AtHome(found: 104, then: Open));
        gallery.Add("weekly-complete", () => AtHome(found: 139, then: Open));
        gallery.AddStrip("weekly-walk", 2.6f, () => AtHome(found: 24, then: Open, seconds: 0));
        gallery.Add("weekly-notification", () => AtHome(found: 0, then: () => StateManager.I.Open(new NotificationPopup())));
        gallery.Add("weekly-offer", () => AtHome(found: 0, then: () => StateManager.I.Open(new OfferPopup())));
        gallery.Add("weekly-in-shop", () => AtHome(found: 22, level: 40, then: () => StateHome.I.Pages.Choose(TabType.Shop)));
        gallery.Add("weekly-button", () => AtHome(found: 22));
        gallery.Add("weekly-button-locked", () => AtHome(found: 0, level: 6));
        gallery.Add("weekly-button-offline", () => AtHome(found: 22, then: () => Game.Current.Get<Network>().IsReachable = false));
        gallery.Add("weekly-button-complete", () => AtHome(found: 139));
        gallery.Add("weekly-button-doubled",
            () => AtHome(found: 22, level: 30, then: () => WeeklyChallengeGameEvent.DoubleCollect.Reward.Grant(15, "picture")));
        gallery.AddStrip("weekly-fly-in", 2.8f, () => AtHome(found: 3, then: () => ComeHome(found: 6), seconds: 0.9f));
        gallery.Add("weekly-won", WinLevel);
    }

    sealed class Network : INetwork
    {
        public bool IsReachable { get; set; } = true;
    }

    static WeeklyChallengeGameEvent Week => Features.I.Get<WeeklyChallengeGameEvent>();

    static void Open() => Week.Open();

    /// <summary>A network, the date and the settings are there, and the week has begun.</summary>
    static IEnumerator<Wait> Begin(int level)
    {
        BoardPictures.Reach(level);
        Game.Current.Register<INetwork>(Game.Current.Register(new Network()));
        Game.Current.Register(new TimeServerManager());
        TutorialController.GuestsWereShown.Value = true;
        FirebaseRemoteConfigMgr.Fetch();
        yield return Wait.Until(() => Week.Config is not null);
    }

    static void Find(int found)
    {
        for (; found > 0; found--) Week.Guests.OnMatch();
        Week.OnLevelEnd(new(GameData.GetCurrentLevel(), LevelOutcome.Won, 0));
    }

    static void ComeHome(int found)
    {
        Find(found);
        StateHome.I.OnEnter(isAnimated: false);
    }

    static IEnumerator<Wait> AtHome(int found, Action? then = null, int level = 24, float seconds = 2.5f)
    {
        yield return Wait.For(Begin(level));
        Find(found);
        Week.Gains.Single().OnShown();
        StateManager.I.Begin("Home", enters: true);
        StateHome.I.Stay.Cancel();
        yield return Wait.Seconds(1);
        then?.Invoke();
        yield return Wait.Seconds(seconds);
    }

    static IEnumerator<Wait> WinLevel()
    {
        yield return Wait.For(Begin(level: 26));
        WeeklyChallengeGameEvent.DoubleCollect.Reward.Grant(15, "picture");
        StateManager.I.Begin("Game", enters: true);
        MergeGameAdapter.I.PlayGame("play_home", 0);
        yield return Wait.Until(() => GameController.I.Level is { IsBusy: false });
        for (var i = 0; i < 4; i++) Week.Guests.OnMatch();
        MergeGameAdapter.I.OnWinLevel();
        yield return Wait.Until(() => StateManager.I.ShowingPopups is [StateStarMultiple { IsListening: true }]);
        StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.Text == "Claim").Click();
        yield return Wait.Until(() => StateManager.I.ShowingPopups is [StateClear]);
        yield return Wait.Seconds(2);
    }
}
