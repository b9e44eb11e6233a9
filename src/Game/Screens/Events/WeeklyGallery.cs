using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Gallery pictures of the weekly challenge.</summary>
static class WeeklyGallery
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("weekly-list", () => GoHome(found: 22, then: Open));
        gallery.Add("weekly-start", () => GoHome(found: 0, then: Open));
        gallery.Add("weekly-late", () => GoHome(found: 104, then: Open));
        gallery.Add("weekly-complete", () => GoHome(found: 435, then: Open));
        gallery.AddStrip("weekly-walk", 2.6f, () => GoHome(found: 24, then: Open, seconds: 0));
        gallery.Add("weekly-notification", () => GoHome(found: 0, then: () => StateManager.I.Open(new NotificationPopup(Week))));
        gallery.Add("weekly-offer", () => GoHome(found: 0, then: () => StateManager.I.Open(new OfferPopup(Week))));
        gallery.Add("weekly-in-shop", () => GoHome(found: 22, level: 40, then: OpenShop));
        gallery.Add("weekly-button", () => GoHome(found: 22));
        gallery.Add("weekly-button-locked", () => GoHome(found: 0, level: 6));
        gallery.Add("weekly-button-offline", () => GoHome(found: 22, then: LiveEventSetup.GoOffline));
        gallery.Add("weekly-button-complete", () => GoHome(found: 435));
        gallery.Add("weekly-button-doubled",
            () => GoHome(found: 22, level: 30, then: () => WeeklyChallengeGameEvent.DoubleCollect.Reward.Grant(15, "picture")));
        gallery.AddStrip("weekly-fly-in", 2.8f, () => GoHome(found: 3, then: () => FindAndReturnHome(count: 6), seconds: 0.9f));
        gallery.Add("weekly-won", WinLevel);
        gallery.Add("weekly-give-up", GiveUpLevel);
        gallery.Add("weekly-butterflies-list", () => WithButterflies(() => GoHome(found: 22, then: Open)));
        gallery.Add("weekly-butterflies-notification",
            () => WithButterflies(() => GoHome(found: 0, then: () => StateManager.I.Open(new NotificationPopup(Week)))));
        gallery.Add("weekly-butterflies-offer", () => WithButterflies(() => GoHome(found: 0, then: () => StateManager.I.Open(new OfferPopup(Week)))));
        gallery.Add("weekly-butterflies-level", () => WithButterflies(BeginLevel));
        gallery.Add("weekly-butterflies-won", () => WithButterflies(WinLevel));
        gallery.Add("weekly-meadow", () => GoHome(found: 0, then: () => StateManager.I.Open(new LadybirdMeadow(Week))));
    }

    static WeeklyChallengeGameEvent Week => Features.I.Get<WeeklyChallengeGameEvent>();

    static void Open() => Week.Open();

    static void OpenShop()
    {
        StateHome.I.Pages.Choose(TabType.Shop);
        Game.Current.Scope.After(1, () => StateHome.I.Find<ScrollView>("cards")!.ScrollPosition = 0);
    }

    static void FindLadybirds(int count)
    {
        for (; count > 0; count--) Week.Guests.OnGuestFound();
        Week.OnLevelEnd(new(GameData.LevelNumber, LevelOutcome.Won, 0));
    }

    static void FindAndReturnHome(int count)
    {
        FindLadybirds(count);
        StateHome.I.OnEnter(isAnimated: false);
    }

    static IEnumerator<Wait> GoHome(int found, Action? then = null, int level = 24, float seconds = 2.5f)
    {
        yield return Wait.For(LiveEventSetup.Begin(level));
        FindLadybirds(found);
        Week.LevelGains.Single().MarkShown();
        yield return Wait.For(ScreenGallery.GoHome(then, seconds));
    }

    /// <summary>Changes the settings from ladybirds to butterflies, then runs the steps.</summary>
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

    /// <summary>Loses a level with stars and ladybirds, and presses the button to give it up once.</summary>
    static IEnumerator<Wait> GiveUpLevel()
    {
        yield return Wait.For(BeginLevel());
        yield return Wait.For(BoardGallery.TakeTriples(4));
        for (var i = 0; i < 12; i++) Week.Guests.OnGuestFound();
        BoardGallery.Lose();
        yield return Wait.Seconds(3);
        StateManager.I.ShowingPopups[^1].Find<PushButton>("GIVE UP")!.Click();
        yield return Wait.Seconds(0.6f);
    }

    static IEnumerator<Wait> WinLevel()
    {
        yield return Wait.For(LiveEventSetup.Begin(level: 26));
        WeeklyChallengeGameEvent.DoubleCollect.Reward.Grant(15, "picture");
        yield return Wait.For(ScreenGallery.EnterLevel());
        for (var i = 0; i < 4; i++) Week.Guests.OnGuestFound();
        yield return Wait.For(LiveEventSetup.WinLevel());
    }
}
