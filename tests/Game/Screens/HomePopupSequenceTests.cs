using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.Tests;

public sealed class HomePopupSequenceTests : IDisposable, INetwork
{
    const string Earned = "FlyIns FlyIns FullChest FullChest PendingRewards PendingRewards ";

    /// <summary>As on a device that stays the same while games come and go.</summary>
    readonly TemporaryFolder folder = new();
    readonly List<HomeMoment> due = [];
    readonly List<HomeMoment> opened = [];
    Game? game;
    Hand hand = null!;

    public HomePopupSequenceTests() => Start();

    public bool IsReachable { get; private set; } = true;

    static HomeMoment[] All => Enum.GetValues<HomeMoment>();

    static StateManager Screens => StateManager.I;

    public void Dispose()
    {
        game!.Pause(true);
        folder.Dispose();
    }

    /// <summary>Has something for every moment, and news that come with a level.</summary>
    sealed class Everything(Func<HomeMoment, IEnumerator<Wait>?> open) : Feature
    {
        public override IEnumerable<HomeStep> Steps => All.Select(moment => new HomeStep(moment, () => open(moment)));

        public override News News => new(new("news", false, Fate.Device), () => GameData.GetCurrentLevel() >= 11);
    }

    /// <summary>Closes the game, if it runs, and opens it anew.</summary>
    void Start()
    {
        game?.Pause(true);
        game = new();
        hand = new(game);
        game.Register(new Storage(new SafeFile(folder.File("preferences"))));
        game.Register<INetwork>(this);
        EmptyScreen.Register(game, "Game", "Home", "PopUp").Begin("Home", enters: true);
        GameData.SetLevel(10);
        Features.I.Add(new Everything(Open));
    }

    [Fact]
    public void Who_is_about_to_go_sees_first_what_they_have_earned_and_no_offers()
    {
        game!.Scope.Run(HomePopupSequence.I.Play(5));
        due.AddRange([HomeMoment.SpecialOffer, HomeMoment.FullChest, HomeMoment.Rating]);
        Assert.NotNull(HomePopupSequence.I.SpeakFirst());
        Assert.Equal([HomeMoment.FullChest], opened);
        Assert.True(Screens.IsShielded);
        Screens.ExitPopUpAll();
        hand.Wait(1);
        Assert.Null(HomePopupSequence.I.SpeakFirst());
    }

    IEnumerator<Wait>? Open(HomeMoment moment)
    {
        if (!due.Remove(moment)) return null;
        opened.Add(moment);
        return HomeStep.UntilClosed(Screens.LoadPopup("PopUp")!);
    }

    /// <summary>Comes home and closes whatever opens until nothing more does, or the player has seen enough. Tells what opened.</summary>
    string Visit(int atMost = int.MaxValue)
    {
        opened.Clear();
        var visit = game!.Scope.Run(HomePopupSequence.I.Play(0.1f));
        while (opened.Count < atMost && hand.WaitUntil(() => Screens.IsPopUpShowing, atMost: 1))
        {
            hand.Wait(0.5f);
            Screens.ExitPopUp();
        }
        Assert.Equal(atMost < int.MaxValue, visit.IsRunning);
        visit.Cancel();
        return string.Join(' ', opened);
    }

    [Fact]
    public void Each_kind_of_visit_opens_what_is_due_in_its_own_order()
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
        foreach (var (isAfterNews, things, opens) in visits)
        {
            due.Clear();
            // Where nothing is named, everything is due, and twice.
            due.AddRange(things.Length == 0 ? [.. All, .. All] : things.Split(' ').Select(Enum.Parse<HomeMoment>));
            HomePopupSequence.I.HasNews = isAfterNews;
            Assert.Equal(opens, Visit());
        }
        Start();
        due.AddRange([.. All, .. All]);
        Assert.Equal("Update OtherDevice " + Earned + "DailyReward", Visit());
        Assert.Equal(All, HomeOrder.Turns.Select(turn => turn.Moment).Order());
    }

    [Fact]
    public void News_are_kept_until_home_has_shown_them()
    {
        Assert.False(HomePopupSequence.I.AnnounceNews());
        GameData.SetLevel(11);
        Assert.True(HomePopupSequence.I.AnnounceNews());
        // The next level brings none, and the player is too fast for home.
        Assert.False(HomePopupSequence.I.AnnounceNews());
        due.AddRange([HomeMoment.FullChest, HomeMoment.MissionPass]);
        Assert.Equal("FullChest", Visit(atMost: 1));

        Start();
        IsReachable = false;
        due.Clear();
        due.Add(HomeMoment.DailyReward);
        Assert.Equal("DailyReward", Visit());

        IsReachable = true;
        due.AddRange([HomeMoment.Rating, HomeMoment.MissionPass]);
        Assert.Equal("MissionPass", Visit());
        Assert.Equal("Rating", Visit());

        HomePopupSequence.I.HasNews = true;
        Start();
        due.AddRange([HomeMoment.DailyReward, HomeMoment.Tournament]);
        Assert.Equal("Tournament DailyReward", Visit());
    }

    [Fact]
    public void What_home_has_shown_is_not_announced_as_something_new()
    {
        due.Add(HomeMoment.Tournament);
        Assert.Equal("Tournament", Visit());
        GameData.SetLevel(11);
        Assert.False(HomePopupSequence.I.AnnounceNews());
    }

    [Fact]
    public void Nothing_opens_before_the_first_level()
    {
        due.Add(HomeMoment.FullChest);
        GameData.SetLevel(0);
        Assert.Empty(Visit());
    }

    [Fact]
    public void What_the_player_opened_is_waited_for()
    {
        due.Add(HomeMoment.FullChest);
        game!.Scope.Run(HomePopupSequence.I.Play(0.1f));
        Screens.LoadPopup("PopUp");
        hand.Wait(1);
        Assert.Empty(opened);
        Screens.ExitPopUp();
        hand.Wait(1);
        Assert.Equal([HomeMoment.FullChest], opened);
    }
}
