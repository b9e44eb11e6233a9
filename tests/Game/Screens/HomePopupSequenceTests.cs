using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.Tests;

public sealed class HomePopupSequenceTests : IDisposable
{
    /// <summary>Steps that show earned rewards. They open on every kind of visit, and again as long as more of them are due.</summary>
    const string Earned = "FlyIns FlyIns FullChest FullChest PendingRewards PendingRewards ";

    /// <summary>Keeps the stored values when the game restarts.</summary>
    readonly TemporaryFolder folder = new();
    readonly SimulatedNetwork network = new();
    readonly List<HomeStepKind> due = [];
    readonly List<HomeStepKind> opened = [];
    Game? game;
    InputSimulator input = null!;

    public HomePopupSequenceTests() => Restart();

    static HomeStepKind[] All => Enum.GetValues<HomeStepKind>();

    static StateManager Screens => StateManager.I;

    public void Dispose()
    {
        game!.Pause(true);
        folder.Dispose();
    }

    /// <summary>Has a step of every kind, and an announcement from level 11 on.</summary>
    sealed class FeatureWithAllSteps(Func<HomeStepKind, IEnumerator<Wait>?> open) : Feature
    {
        public override IEnumerable<HomeStep> HomeSteps => All.Select(kind => new HomeStep(kind, () => open(kind)));

        public override Announcement Announcement => new(new("news", false, StorageScope.Device), () => GameData.GetCurrentLevel() >= 11);
    }

    void Restart()
    {
        game?.Pause(true);
        game = new();
        input = new(game);
        game.Register(new Storage(new SafeFile(folder.GetPath("preferences"))));
        game.Register<INetwork>(network);
        EmptyScreen.Register(game, "Game", "Home", "PopUp").ShowFirst("Home", callsOnEnter: true);
        GameData.SetLevel(10);
        Features.I.Add(new FeatureWithAllSteps(Open));
    }

    [Fact]
    public void Earned_rewards_but_no_offers_are_shown_before_the_player_leaves_home()
    {
        game!.Scope.Run(HomePopupSequence.I.Play(5));
        due.AddRange([HomeStepKind.SpecialOffer, HomeStepKind.FullChest, HomeStepKind.Rating]);
        Assert.NotNull(HomePopupSequence.I.OpenBeforeLevel());
        Assert.Equal([HomeStepKind.FullChest], opened);
        Assert.True(Screens.IsInputBlocked);
        Screens.ExitPopUpAll();
        input.Wait(1);
        Assert.Null(HomePopupSequence.I.OpenBeforeLevel());
    }

    IEnumerator<Wait>? Open(HomeStepKind kind)
    {
        if (!due.Remove(kind)) return null;
        opened.Add(kind);
        return HomeStep.WaitUntilClosed(Screens.LoadPopup("PopUp")!);
    }

    /// <summary>Visits the home screen and closes each popup that opens, up to the given number. Returns what has opened.</summary>
    string Visit(int atMost = int.MaxValue)
    {
        opened.Clear();
        var visit = game!.Scope.Run(HomePopupSequence.I.Play(0.1f));
        while (opened.Count < atMost && input.WaitUntil(() => Screens.IsPopUpShowing, timeout: 1))
        {
            input.Wait(0.5f);
            Screens.ExitPopUp();
        }
        Assert.Equal(atMost < int.MaxValue, visit.IsRunning);
        visit.Cancel();
        return string.Join(' ', opened);
    }

    [Fact]
    public void Popups_that_are_due_open_in_the_order_of_each_kind_of_visit()
    {
        (bool IsAfterNews, string Due, string Opens)[] visits =
        [
            (false, "Tournament Rating WeeklyChallenge", "WeeklyChallenge"), // the first one
            (false, "", "OtherDevice " + Earned + "SpecialWeek EventOffer WeeklyChallenge Tournament NoAdsOffer SpecialOffer PiggyBank Rating"),
            (false, "", "OtherDevice " + Earned + "SpecialWeek EventOffer WeeklyChallenge Tournament SpecialOffer"),
            (true, "", "Update OtherDevice " + Earned + "MissionPass SpecialWeek Tournament GuildInvitation"),
            (true, "", "Update OtherDevice " + Earned + "SpecialWeek GuildInvitation"),
            (true, "Tournament Rating MissionPass", ""),
            (false, "Rating SpecialOffer", "SpecialOffer"),
        ];
        foreach (var (isAfterNews, dueNames, opens) in visits)
        {
            due.Clear();
            // An empty text means that everything is due twice.
            due.AddRange(dueNames.Length == 0 ? [.. All, .. All] : dueNames.Split(' ').Select(Enum.Parse<HomeStepKind>));
            HomePopupSequence.I.HasAnnouncement = isAfterNews;
            Assert.Equal(opens, Visit());
        }
        Restart();
        due.AddRange([.. All, .. All]);
        Assert.Equal("Update OtherDevice " + Earned + "DailyReward", Visit());
        Assert.Equal(All, AutoOpenRules.All.Select(turn => turn.Kind).Order());
    }

    [Fact]
    public void Announcements_are_remembered_until_the_home_screen_has_shown_them()
    {
        Assert.False(HomePopupSequence.I.AnnounceNext());
        GameData.SetLevel(11);
        Assert.True(HomePopupSequence.I.AnnounceNext());
        // The next level announces nothing, and the player leaves home before it has shown what was announced.
        Assert.False(HomePopupSequence.I.AnnounceNext());
        due.AddRange([HomeStepKind.FullChest, HomeStepKind.MissionPass]);
        Assert.Equal("FullChest", Visit(atMost: 1));

        Restart();
        network.IsReachable = false;
        due.Clear();
        due.Add(HomeStepKind.DailyReward);
        Assert.Equal("DailyReward", Visit());

        network.IsReachable = true;
        due.AddRange([HomeStepKind.Rating, HomeStepKind.MissionPass]);
        Assert.Equal("MissionPass", Visit());
        Assert.Equal("Rating", Visit());

        HomePopupSequence.I.HasAnnouncement = true;
        Restart();
        due.AddRange([HomeStepKind.DailyReward, HomeStepKind.Tournament]);
        Assert.Equal("Tournament DailyReward", Visit());
    }

    [Fact]
    public void Feature_already_shown_on_the_home_screen_is_not_announced()
    {
        due.Add(HomeStepKind.Tournament);
        Assert.Equal("Tournament", Visit());
        GameData.SetLevel(11);
        Assert.False(HomePopupSequence.I.AnnounceNext());
    }

    [Fact]
    public void Nothing_opens_before_the_first_level()
    {
        due.Add(HomeStepKind.FullChest);
        GameData.SetLevel(0);
        Assert.Empty(Visit());
    }

    [Fact]
    public void Sequence_waits_until_popups_opened_by_the_player_are_closed()
    {
        due.Add(HomeStepKind.FullChest);
        game!.Scope.Run(HomePopupSequence.I.Play(0.1f));
        Screens.LoadPopup("PopUp");
        input.Wait(1);
        Assert.Empty(opened);
        Screens.ExitPopUp();
        input.Wait(1);
        Assert.Equal([HomeStepKind.FullChest], opened);
    }
}
