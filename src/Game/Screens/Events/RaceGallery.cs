using Trillium.App;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Gallery pictures of the star race, from the invitation to the podium.</summary>
static class RaceGallery
{
    static TournamentGameEvent Race => Features.I.Get<TournamentGameEvent>();

    public static void Register(Gallery gallery)
    {
        gallery.Add("race-button-locked", () => AtHome(level: 8));
        gallery.Add("race-button-join", () => AtHome());
        gallery.Add("race-button", () => AtHome(place: 12));
        gallery.Add("race-button-offline", () => AtHome(place: 12, then: LiveEventSetup.GoOffline));
        gallery.Add("race-button-finished", () => AtHome(place: 12, isOver: true));

        gallery.Add("race-banner", () => AtHome(then: CloseInvitation));
        gallery.Add("race-join", () => AtHome(then: Open));
        gallery.Add("race-join-hunt", () =>
        {
            LiveEventSetup.ChangeSetting("ElementHunt", "false", "true");
            return AtHome(then: Open);
        });
        gallery.Add("race-search", () => Join(2.2f));
        gallery.AddStrip("race-join", 4.8f, () => Join(0));

        gallery.Add("race-lesson", () => AtHome(place: 29, wasLessonShown: false, then: Open, seconds: 5));
        gallery.Add("race-list", () => AtHome(place: 12, then: Open, seconds: 3.5f));
        gallery.Add("race-list-middle", () => InList(0.4f));
        gallery.Add("race-list-end", () => InList(0));
        gallery.Add("race-list-present", () => InList(1, ShowPresent));
        gallery.Add("race-list-offline", () => InList(1, LiveEventSetup.GoOffline, seconds: 2));
        gallery.Add("race-list-over", () => InList(1, End, seconds: 2.5f));
        gallery.AddStrip("race-climb", 4.4f, () => AtHome(place: 24, then: Climb, seconds: 0));

        foreach (var place in new[] { 1, 2, 12 }) gallery.Add($"race-end-{place}", () => AtHome(place, isOver: true, then: Open, seconds: 4.5f));
        gallery.Add("race-missed", () => AtHome(place: 30, isOver: true, then: Open));
        gallery.AddStrip("race-end", 3.6f, () => AtHome(place: 1, isOver: true, then: Open, seconds: 0));

        gallery.Add("race-won", WinLevel);
        gallery.AddStrip("race-fly-in", 1.5f, () => AtHome(place: 12, then: ComeHome, seconds: 0.9f));
        gallery.Add("race-loss", () => GiveUp(0.5f));
        gallery.AddStrip("race-loss", 2, () => GiveUp(0));
    }

    static void Open() => Race.Open();

    static void CloseInvitation()
    {
        Open();
        StateManager.I.ExitPopUp();
    }

    /// <summary>Moves the time some days into a race.</summary>
    /// <param name="place">The player's place by then; 0 if they have not joined.</param>
    static IEnumerator<Wait> Begin(int level, int place, double days)
    {
        yield return Wait.For(LiveEventSetup.Begin(level));
        if (place == 0) yield break;
        Race.Join(isByHand: true);
        LiveEventSetup.AdvanceTime(TimeSpan.FromDays(days));
        Win(upTo: place);
        Race.OnSeen(Race.OwnStanding!);
    }

    static void Win(int upTo)
    {
        while (Race.OwnStanding!.Place > upTo) Race.OnLevelEnd(new(GameData.GetCurrentLevel(), LevelOutcome.Won, 0));
    }

    static void End() => LiveEventSetup.AdvanceTime(TimeSpan.FromDays(7));

    static IEnumerator<Wait> AtHome(
        int place = 0, Action? then = null, int level = 24, bool isOver = false, bool wasLessonShown = true, float seconds = 2.5f)
    {
        RacePopup.WasLessonShown.Value = wasLessonShown;
        yield return Wait.For(Begin(level, place, days: isOver ? 6.55 : 3));
        Race.LevelGains.Single().MarkShown();
        if (isOver) End();
        // The game checks once per second whether the race is over.
        yield return Wait.Seconds(1.1f);
        yield return Wait.For(ScreenGallery.GoHome(then, seconds));
    }

    static IEnumerator<Wait> Join(float seconds)
    {
        yield return Wait.For(AtHome(then: Open, seconds: 1));
        StateManager.I.ShowingPopups[^1].Find<PushButton>()!.Click();
        yield return Wait.Seconds(seconds);
    }

    static void Climb()
    {
        Win(upTo: 11);
        Open();
    }

    /// <param name="scrollPosition">From 1 (top) to 0.</param>
    static IEnumerator<Wait> InList(float scrollPosition, Action? then = null, float seconds = 0.5f)
    {
        yield return Wait.For(AtHome(place: 12, then: Open, seconds: 3));
        StateManager.I.ShowingPopups[^1].Find<ScrollView>()!.ScrollPosition = scrollPosition;
        then?.Invoke();
        yield return Wait.Seconds(seconds);
    }

    static void ShowPresent() =>
        StateManager.I.ShowingPopups[^1].FindAll<Control>().First(control => control is { Name: "present", IsActive: true }).Click();

    static void ComeHome()
    {
        Win(upTo: 9);
        StateHome.I.OnEnter(isAnimated: false);
    }

    static IEnumerator<Wait> WinLevel()
    {
        yield return Wait.For(Begin(level: 26, place: 24, days: 3));
        yield return Wait.For(ScreenGallery.EnterLevel());
        // All gains that a level can have must fit side by side.
        Features.I.Get<StarChest>().Gain.Add(12);
        Features.I.Get<WeeklyChallengeGameEvent>().Guests.OnMatch();
        yield return Wait.For(LiveEventSetup.WinLevel());
    }

    static IEnumerator<Wait> GiveUp(float seconds)
    {
        yield return Wait.For(Begin(level: 26, place: 24, days: 3));
        yield return Wait.For(ScreenGallery.EnterLevel());
        StateManager.I.LoadPopup(StateTimeUp.Id);
        yield return Wait.Seconds(1.2f);
        StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.Text == "GIVE UP").Click();
        yield return Wait.Seconds(seconds);
    }
}
