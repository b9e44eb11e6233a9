using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.Tests;

public sealed class HomePopupSequenceTests : IDisposable
{
    /// <summary>Expected names of the steps that show what the player has earned and what is due today, if each step is due twice. They open on every
    /// kind of visit.</summary>
    const string DueSteps =
        "FlyIns FlyIns FullChest FullChest RaceResult PendingRewards PendingRewards DailyReward MissionPass SpecialWeek EventOffer FullPiggyBank";

    /// <summary>Contains the stored values, which the game reads again after a restart.</summary>
    readonly TemporaryFolder folder = new();
    readonly SimulatedNetwork network = new();
    readonly ManualClock clock = new();
    readonly List<HomeStepKind> dueSteps = [];
    readonly List<HomeStepKind> openedSteps = [];
    Game? game;
    InputSimulator input = null!;

    public HomePopupSequenceTests() => Restart();

    static HomeStepKind[] AllKinds => Enum.GetValues<HomeStepKind>();

    static StateManager Screens => StateManager.I;

    public void Dispose()
    {
        game!.RaisePaused(true);
        folder.Dispose();
    }

    /// <summary>A feature with a step of every kind for the home screen. It is announced as new once eleven levels are won.</summary>
    sealed class FeatureWithAllSteps(Func<HomeStepKind, IEnumerator<Wait>?> open) : Feature
    {
        public override IEnumerable<HomeStep> HomeSteps => AllKinds.Select(kind => new HomeStep(kind, () => open(kind)));

        public override Announcement Announcement => new(new("news", false, StorageScope.Device), () => GameData.GetCurrentLevel() >= 11);
    }

    void Restart()
    {
        game?.RaisePaused(true);
        game = new() { Time = clock };
        input = new(game);
        game.Register(new Storage(new SafeFile(folder.GetPath("preferences"))));
        game.Register<INetwork>(network);
        EmptyScreen.Register(game, "Game", "Home", "PopUp").ShowFirst("Home", callsOnEnter: true);
        GameData.SetLevel(10);
        Features.I.Add(new FeatureWithAllSteps(OpenIfDue));
    }

    [Fact]
    public void Earned_rewards_but_no_offers_open_before_a_level_starts()
    {
        game!.Scope.Run(HomePopupSequence.I.Play(5));
        dueSteps.AddRange([HomeStepKind.SpecialOffer, HomeStepKind.FullChest, HomeStepKind.Rating]);
        Assert.NotNull(HomePopupSequence.I.OpenBeforeLevel());
        Assert.Equal([HomeStepKind.FullChest], openedSteps);
        Assert.True(Screens.IsInputBlocked);
        Screens.ExitPopUpAll();
        input.Wait(1);
        // A chest that remains full, for example because it failed to open, does not keep the player from the level.
        dueSteps.Add(HomeStepKind.FullChest);
        Assert.Null(HomePopupSequence.I.OpenBeforeLevel());
    }

    /// <summary>After a level, flying flowers and stars keep the announced popup waiting for some seconds.</summary>
    [Theory]
    [InlineData(HomeStepKind.WeeklyChallenge)]
    [InlineData(HomeStepKind.Tournament)]
    [InlineData(HomeStepKind.GuildInvitation)]
    public void Announced_popup_opens_even_if_the_player_starts_the_next_level_at_once(HomeStepKind kind)
    {
        game!.Scope.Run(HomePopupSequence.I.Play(5));
        dueSteps.Add(kind);
        Assert.Null(HomePopupSequence.I.OpenBeforeLevel());
        HomePopupSequence.I.HasAnnouncement = true;
        Assert.NotNull(HomePopupSequence.I.OpenBeforeLevel());
        Assert.Null(HomePopupSequence.I.OpenBeforeLevel());
    }

    IEnumerator<Wait>? OpenIfDue(HomeStepKind kind)
    {
        if (!dueSteps.Remove(kind)) return null;
        openedSteps.Add(kind);
        return HomeStep.WaitUntilClosed(Screens.LoadPopup("PopUp")!);
    }

    /// <summary>Visits the home screen and closes each popup that opens, up to the given number. Returns the steps that were opened.</summary>
    string Visit(int maxPopups = int.MaxValue)
    {
        openedSteps.Clear();
        var visit = game!.Scope.Run(HomePopupSequence.I.Play(0.1f));
        while (openedSteps.Count < maxPopups && input.WaitUntil(() => Screens.IsPopUpShowing, timeoutSeconds: 1))
        {
            input.Wait(0.5f);
            Screens.ExitPopUp();
        }
        Assert.Equal(maxPopups < int.MaxValue, visit.IsRunning);
        visit.Cancel();
        return string.Join(' ', openedSteps);
    }

    [Fact]
    public void Kind_of_visit_decides_which_due_popups_open_and_in_which_order()
    {
        (bool HasAnnouncement, string DueNames, string ExpectedNames)[] visits =
        [
            (false, "Tournament Rating WeeklyChallenge", "WeeklyChallenge"), // The first visit after the game was started.
            (false, "", $"OtherDevice {DueSteps} WeeklyChallenge Tournament NoAdsOffer SpecialOffer PiggyBank Rating"),
            (false, "", $"OtherDevice {DueSteps} WeeklyChallenge Tournament SpecialOffer"),
            (true, "", $"Update OtherDevice {DueSteps} Tournament GuildInvitation"),
            (true, "", $"Update OtherDevice {DueSteps} GuildInvitation"),
            (true, "Tournament Rating", ""),
            (false, "Rating SpecialOffer", "SpecialOffer"),
        ];
        foreach (var (hasAnnouncement, dueNames, expectedNames) in visits)
        {
            dueSteps.Clear();
            // An empty text means that two steps of every kind are due.
            dueSteps.AddRange(dueNames.Length == 0 ? [.. AllKinds, .. AllKinds] : dueNames.Split(' ').Select(Enum.Parse<HomeStepKind>));
            HomePopupSequence.I.HasAnnouncement = hasAnnouncement;
            Assert.Equal(expectedNames, Visit());
        }
        Restart();
        ExpectFirstVisit();
        // The first visit of a day is like the first one after a start.
        clock.Advance(TimeSpan.FromDays(1));
        ExpectFirstVisit();
        Assert.Equal(AllKinds, AutoOpenRules.All.Select(rule => rule.Kind).Order());

        void ExpectFirstVisit()
        {
            dueSteps.Clear();
            dueSteps.AddRange([.. AllKinds, .. AllKinds]);
            Assert.Equal($"Update OtherDevice {DueSteps}", Visit());
        }
    }

    [Fact]
    public void Announcements_are_remembered_until_the_home_screen_has_shown_them()
    {
        Assert.False(HomePopupSequence.I.AnnounceNext());
        GameData.SetLevel(11);
        Assert.True(HomePopupSequence.I.AnnounceNext());
        // There is no other feature to announce. The player then leaves the home screen before it has shown the announced one.
        Assert.False(HomePopupSequence.I.AnnounceNext());
        dueSteps.AddRange([HomeStepKind.FullChest, HomeStepKind.MissionPass]);
        Assert.Equal("FullChest", Visit(maxPopups: 1));

        Restart();
        network.IsReachable = false;
        dueSteps.Clear();
        dueSteps.Add(HomeStepKind.DailyReward);
        Assert.Equal("DailyReward", Visit());

        network.IsReachable = true;
        dueSteps.AddRange([HomeStepKind.Rating, HomeStepKind.MissionPass]);
        Assert.Equal("MissionPass", Visit());
        Assert.Equal("Rating", Visit());

        HomePopupSequence.I.HasAnnouncement = true;
        Restart();
        dueSteps.AddRange([HomeStepKind.DailyReward, HomeStepKind.Tournament]);
        Assert.Equal("DailyReward Tournament", Visit());
    }

    [Fact]
    public void Feature_already_shown_on_the_home_screen_is_not_announced()
    {
        dueSteps.Add(HomeStepKind.Tournament);
        Assert.Equal("Tournament", Visit());
        GameData.SetLevel(11);
        Assert.False(HomePopupSequence.I.AnnounceNext());
    }

    [Fact]
    public void Full_chest_does_not_open_before_the_first_level_is_won()
    {
        dueSteps.Add(HomeStepKind.FullChest);
        GameData.SetLevel(0);
        Assert.Empty(Visit());
    }

    [Fact]
    public void Sequence_waits_until_popups_opened_by_the_player_are_closed()
    {
        dueSteps.Add(HomeStepKind.FullChest);
        game!.Scope.Run(HomePopupSequence.I.Play(0.1f));
        Screens.LoadPopup("PopUp");
        input.Wait(1);
        Assert.Empty(openedSteps);
        Screens.ExitPopUp();
        input.Wait(1);
        Assert.Equal([HomeStepKind.FullChest], openedSteps);
    }
}
