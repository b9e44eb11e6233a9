using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Gallery pictures of the star race.</summary>
static class RaceGallery
{
    /// <summary>Gives all participants names of up to 50 letters, the maximum.</summary>
    sealed class LongNames : SocialAdapter
    {
        public override GameEventUser GetCurrentUser() => base.GetCurrentUser() with { DisplayName = "Bartholomew Featherstonehaugh from the Riverbank" };

        public override IReadOnlyList<GameEventUser> GetAroundUsers(int count) =>
            [.. base.GetAroundUsers(count).Select(user => user with { DisplayName = $"{user.DisplayName} Wintergreen of Meadowbrook" })];
    }

    static TournamentGameEvent Race => Features.I.Get<TournamentGameEvent>();

    public static void Register(Gallery gallery)
    {
        gallery.Add("race-button-locked", () => GoHome(level: 8));
        gallery.Add("race-button-join", () => GoHome());
        gallery.Add("race-button", () => GoHome(place: 12));
        gallery.Add("race-button-offline", () => GoHome(place: 12, then: LiveEventSetup.GoOffline));
        gallery.Add("race-button-finished", () => GoHome(place: 12, isOver: true));

        gallery.Add("race-banner", () => GoHome(then: OpenAndClose));
        gallery.Add("race-join", () => GoHome(then: Open));
        gallery.Add("race-search", () => JoinRace(2.2f));
        gallery.AddStrip("race-join", 4.8f, () => JoinRace(0));

        gallery.Add("race-lesson", () => GoHome(place: 29, wasLessonShown: false, then: Open, seconds: 5));
        gallery.Add("race-list", () => GoHome(place: 12, then: Open, seconds: 3.5f));
        gallery.Add("race-list-middle", () => ShowList(0.4f));
        gallery.Add("race-list-end", () => ShowList(0));
        gallery.Add("race-list-present", () => ShowList(1, ShowPresent));
        gallery.Add("race-list-offline", () => ShowList(1, LiveEventSetup.GoOffline, seconds: 2));
        gallery.Add("race-list-over", () => ShowList(1, EndRace, seconds: 2.5f));
        gallery.AddStrip("race-climb", 4.4f, () => GoHome(place: 24, then: ClimbAndOpen, seconds: 0));

        foreach (var place in new[] { 1, 2, 4, 28 }) gallery.Add($"race-end-{place}", () => GoHome(place, isOver: true, then: Open, seconds: 6));
        gallery.Add("race-end-long-names", () =>
        {
            Game.Current.Register<SocialAdapter>(new LongNames());
            return GoHome(place: 4, isOver: true, then: Open, seconds: 6);
        });
        gallery.Add("race-end-few", () =>
        {
            LiveEventSetup.ChangeSetting("StarRace", "\"MaxUsersAllow\":30", "\"MaxUsersAllow\":3");
            return GoHome(place: 3, isOver: true, then: Open, seconds: 6);
        });
        gallery.Add("race-missed", () => GoHome(place: 30, isOver: true, then: Open));
        gallery.AddStrip("race-end", 5, () => GoHome(place: 1, isOver: true, then: Open, seconds: 0));

        gallery.Add("race-hunt-banner", () => Hunt(() => GoHome(then: OpenAndClose)));
        gallery.Add("race-hunt-join", () => Hunt(() => GoHome(then: Open)));
        gallery.Add("race-hunt-lesson", () => Hunt(() => GoHome(place: 29, wasLessonShown: false, then: Open, seconds: 5)));
        gallery.Add("race-hunt-list", () => Hunt(() => GoHome(place: 12, then: Open, seconds: 3.5f)));
        gallery.Add("race-hunt-end", () => Hunt(() => GoHome(place: 3, isOver: true, then: Open, seconds: 6)));
        gallery.Add("race-hunt-missed", () => Hunt(() => GoHome(place: 30, isOver: true, then: Open)));

        gallery.Add("race-won", WinLevel);
        gallery.AddStrip("race-fly-in", 1.5f, () => GoHome(place: 12, then: WinAndReturnHome, seconds: 0.9f));
        gallery.Add("race-loss", () => ShowGiveUpWarning(0.5f));
        gallery.AddStrip("race-loss", 2, () => ShowGiveUpWarning(0));
        gallery.Add("race-pause", PauseLevel);
    }

    /// <summary>Replaces the star race by a hunt.</summary>
    static IEnumerator<Wait> Hunt(Func<IEnumerator<Wait>> run)
    {
        LiveEventSetup.ChangeSetting("ElementHunt", "false", "true");
        return run();
    }

    static void Open() => Race.Open();

    static void OpenAndClose()
    {
        Open();
        StateManager.I.ExitPopUp();
    }

    /// <summary>Begins the live events. Unless the place is 0, the player joins the race, and some days pass.</summary>
    /// <param name="place">The place that the player reaches; 0 if they do not join.</param>
    static IEnumerator<Wait> BeginRace(int level, int place, double days)
    {
        yield return Wait.For(LiveEventSetup.Begin(level));
        if (place == 0) yield break;
        Race.Join(isManual: true);
        LiveEventSetup.AdvanceTime(TimeSpan.FromDays(days));
        WinUntilPlace(place: place);
        Race.OnSeen(Race.OwnStanding!);
    }

    static void WinUntilPlace(int place)
    {
        while (Race.OwnStanding!.Place > place)
        {
            // In a hunt, a level without any item brings no points.
            Race.Guests.OnGuestFound();
            Race.OnLevelEnd(new(GameData.LevelNumber, LevelOutcome.Won, 0));
        }
    }

    static void EndRace() => LiveEventSetup.AdvanceTime(TimeSpan.FromDays(7));

    static IEnumerator<Wait> GoHome(
        int place = 0, Action? then = null, int level = 24, bool isOver = false, bool wasLessonShown = true, float seconds = 2.5f)
    {
        RacePopup.WasLessonShown.Value = wasLessonShown;
        yield return Wait.For(BeginRace(level, place, days: isOver ? 6.55 : 3));
        Race.LevelGains.Single().MarkShown();
        if (isOver) EndRace();
        // The game checks once per second whether the race is over.
        yield return Wait.Seconds(1.1f);
        yield return Wait.For(ScreenGallery.GoHome(then, seconds));
    }

    static IEnumerator<Wait> JoinRace(float seconds)
    {
        yield return Wait.For(GoHome(then: Open, seconds: 1));
        StateManager.I.ShowingPopups[^1].Find<PushButton>()!.Click();
        yield return Wait.Seconds(seconds);
    }

    static void ClimbAndOpen()
    {
        WinUntilPlace(place: 11);
        Open();
    }

    /// <param name="scrollPosition">Position in the list of players, from 1 (top) to 0 (bottom).</param>
    static IEnumerator<Wait> ShowList(float scrollPosition, Action? then = null, float seconds = 0.5f)
    {
        yield return Wait.For(GoHome(place: 12, then: Open, seconds: 3));
        StateManager.I.ShowingPopups[^1].Find<ScrollView>()!.ScrollPosition = scrollPosition;
        then?.Invoke();
        yield return Wait.Seconds(seconds);
    }

    static void ShowPresent() =>
        StateManager.I.ShowingPopups[^1].FindAll<Control>().First(control => control is { Name: "present", IsActive: true }).Click();

    static void WinAndReturnHome()
    {
        WinUntilPlace(place: 9);
        StateHome.I.OnEnter(isAnimated: false);
    }

    static IEnumerator<Wait> WinLevel()
    {
        yield return Wait.For(BeginRace(level: 26, place: 24, days: 3));
        yield return Wait.For(ScreenGallery.EnterLevel());
        // Add the other gains that the summary of a level can show, to see whether they fit side by side.
        Features.I.Get<StarChest>().Gain.Add(12);
        Features.I.Get<WeeklyChallengeGameEvent>().Guests.OnGuestFound();
        yield return Wait.For(LiveEventSetup.WinLevel());
    }

    static IEnumerator<Wait> ShowGiveUpWarning(float seconds)
    {
        yield return Wait.For(BeginRace(level: 26, place: 24, days: 3));
        yield return Wait.For(ScreenGallery.EnterLevel());
        StateManager.I.LoadPopup(StateTimeUp.Id);
        yield return Wait.Seconds(1.2f);
        StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.Text == "GIVE UP").Click();
        yield return Wait.Seconds(seconds);
    }

    static IEnumerator<Wait> PauseLevel()
    {
        yield return Wait.For(BeginRace(level: 26, place: 24, days: 3));
        yield return Wait.For(ScreenGallery.EnterLevel());
        yield return Wait.For(BoardGallery.TakeTriples(1));
        ScreenGallery.WinManyLevels();
        Gameplay.I.ShowPausePanel();
        yield return Wait.Seconds(1);
    }
}
