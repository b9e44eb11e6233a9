using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Tests;

public sealed class HomePopupSequenceTests
{
    readonly Game game = new();
    readonly Hand hand;
    readonly StateManager screens;
    readonly List<HomeMoment> due = [];
    readonly List<HomeMoment> opened = [];

    sealed class Everything(Func<HomeMoment, IEnumerator<Wait>?> open) : Feature
    {
        public override IEnumerable<HomeStep> Steps => Enum.GetValues<HomeMoment>().Select(moment => new HomeStep(moment, () => open(moment)));
    }

    public HomePopupSequenceTests()
    {
        hand = new(game);
        screens = EmptyScreen.Register(game, "Game", "Home", "PopUp");
        screens.Begin("Home", enters: true);
        GameData.SetLevel(10);
        Features.I.Add(new Everything(Open));
    }

    IEnumerator<Wait>? Open(HomeMoment moment)
    {
        if (!due.Remove(moment)) return null;
        opened.Add(moment);
        return HomeStep.UntilClosed(screens.LoadPopup("PopUp")!);
    }

    /// <summary>Comes home and closes whatever opens until nothing more does.</summary>
    List<HomeMoment> Visit(bool hasNews = false)
    {
        opened.Clear();
        HomePopupSequence.I.HasNews = hasNews;
        var visit = game.Scope.Run(HomePopupSequence.I.Play(0.1f));
        while (hand.WaitUntil(() => screens.IsPopUpShowing, atMost: 1))
        {
            hand.Wait(0.5f);
            screens.ExitPopUp();
        }
        Assert.False(visit.IsRunning);
        return opened;
    }

    [Fact]
    public void Each_kind_of_visit_opens_what_is_due_in_its_own_order()
    {
        due.AddRange([HomeMoment.Rating, HomeMoment.Tournament, HomeMoment.WeeklyChallenge, HomeMoment.DailyReward,
            HomeMoment.FullChest, HomeMoment.FullChest]);
        Assert.Equal([HomeMoment.FullChest, HomeMoment.FullChest, HomeMoment.DailyReward], Visit());
        Assert.Equal([HomeMoment.WeeklyChallenge, HomeMoment.Tournament, HomeMoment.Rating], Visit());

        due.AddRange([HomeMoment.Rating, HomeMoment.PiggyBank]);
        Assert.Equal([HomeMoment.PiggyBank], Visit());

        due.AddRange([HomeMoment.GuildInvitation, HomeMoment.PiggyBank, HomeMoment.Tournament, HomeMoment.MissionPass]);
        Assert.Equal([HomeMoment.MissionPass, HomeMoment.Tournament, HomeMoment.GuildInvitation], Visit(hasNews: true));
        due.AddRange([HomeMoment.Tournament, HomeMoment.MissionPass]);
        Assert.Empty(Visit(hasNews: true));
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
        game.Scope.Run(HomePopupSequence.I.Play(0.1f));
        screens.LoadPopup("PopUp");
        hand.Wait(1);
        Assert.Empty(opened);
        screens.ExitPopUp();
        hand.Wait(1);
        Assert.Equal([HomeMoment.FullChest], opened);
    }
}
