using Trillium.App;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Gallery pictures of the weekly challenge.</summary>
static class WeeklyGallery
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("weekly-list", () => AtHome(found: 22, then: Open));
        gallery.Add("weekly-start", () => AtHome(found: 0, then: Open));
        gallery.Add("weekly-late", () => AtHome(found: 104, then: Open));
        gallery.Add("weekly-complete", () => AtHome(found: 435, then: Open));
        gallery.AddStrip("weekly-walk", 2.6f, () => AtHome(found: 24, then: Open, seconds: 0));
        gallery.Add("weekly-notification", () => AtHome(found: 0, then: () => StateManager.I.Open(new NotificationPopup(Week))));
        gallery.Add("weekly-offer", () => AtHome(found: 0, then: () => StateManager.I.Open(new OfferPopup(Week))));
        gallery.Add("weekly-in-shop", () => AtHome(found: 22, level: 40, then: OpenShop));
        gallery.Add("weekly-button", () => AtHome(found: 22));
        gallery.Add("weekly-button-locked", () => AtHome(found: 0, level: 6));
        gallery.Add("weekly-button-offline", () => AtHome(found: 22, then: LiveEventSetup.GoOffline));
        gallery.Add("weekly-button-complete", () => AtHome(found: 435));
        gallery.Add("weekly-button-doubled",
            () => AtHome(found: 22, level: 30, then: () => WeeklyChallengeGameEvent.DoubleCollect.Reward.Grant(15, "picture")));
        gallery.AddStrip("weekly-fly-in", 2.8f, () => AtHome(found: 3, then: () => ComeHome(found: 6), seconds: 0.9f));
        gallery.Add("weekly-won", WinLevel);
        gallery.Add("weekly-butterflies-list", () => WithButterflies(() => AtHome(found: 22, then: Open)));
        gallery.Add("weekly-butterflies-notification",
            () => WithButterflies(() => AtHome(found: 0, then: () => StateManager.I.Open(new NotificationPopup(Week)))));
        gallery.Add("weekly-butterflies-offer", () => WithButterflies(() => AtHome(found: 0, then: () => StateManager.I.Open(new OfferPopup(Week)))));
        gallery.Add("weekly-butterflies-level", () => WithButterflies(BeginLevel));
        gallery.Add("weekly-butterflies-won", () => WithButterflies(WinLevel));
        gallery.Add("weekly-meadow", () => AtHome(found: 0, then: () => StateManager.I.Open(new LadybirdMeadow(Week))));
    }

    static WeeklyChallengeGameEvent Week => Features.I.Get<WeeklyChallengeGameEvent>();

    static void Open() => Week.Open();

    static void OpenShop()
    {
        StateHome.I.Pages.Choose(TabType.Shop);
        Game.Current.Scope.After(1, () => StateHome.I.Find<ScrollView>("cards")!.ScrollPosition = 0);
    }

    static void FindLadybirds(int found)
    {
        for (; found > 0; found--) Week.Guests.OnMatch();
        Week.OnLevelEnd(new(GameData.GetCurrentLevel(), LevelOutcome.Won, 0));
    }

    static void ComeHome(int found)
    {
        FindLadybirds(found);
        StateHome.I.OnEnter(isAnimated: false);
    }

    static IEnumerator<Wait> AtHome(int found, Action? then = null, int level = 24, float seconds = 2.5f)
    {
        yield return Wait.For(LiveEventSetup.Begin(level));
        FindLadybirds(found);
        Week.LevelGains.Single().MarkShown();
        yield return Wait.For(ScreenGallery.GoHome(then, seconds));
    }

    /// <summary>Runs the steps with butterflies instead of ladybirds, which the settings can choose.</summary>
    static IEnumerator<Wait> WithButterflies(Func<IEnumerator<Wait>> steps)
    {
        LiveEventSetup.ChangeSetting("WeeklyChallenge", "\"objects\":[1]", "\"objects\":[2]");
        return steps();
    }

    static IEnumerator<Wait> BeginLevel()
    {
        yield return Wait.For(LiveEventSetup.Begin(level: 24));
        yield return Wait.For(ScreenGallery.EnterLevel());
    }

    static IEnumerator<Wait> WinLevel()
    {
        yield return Wait.For(LiveEventSetup.Begin(level: 26));
        WeeklyChallengeGameEvent.DoubleCollect.Reward.Grant(15, "picture");
        yield return Wait.For(ScreenGallery.EnterLevel());
        for (var i = 0; i < 4; i++) Week.Guests.OnMatch();
        yield return Wait.For(LiveEventSetup.WinLevel());
    }
}
