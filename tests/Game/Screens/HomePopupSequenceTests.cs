using Trillium.App;
using Trillium.Engine;
using Trillium.Screens;

namespace Trillium.Tests;

public sealed class HomePopupSequenceTests
{
    readonly Game game = new();
    readonly Hand hand;
    readonly StateManager screens;
    readonly List<HomeStep> due = [];
    readonly List<HomeStep> opened = [];

    sealed class Home : GameState
    {
        public override void OnAppearAfterDismissHigherState() => HomePopupSequence.I.LookAfter(0.35f);
    }

    public HomePopupSequenceTests()
    {
        hand = new(game);
        screens = EmptyScreen.Register(game, "Game", "PopUp");
        screens.Add("Home", () => new Home());
        screens.Begin("Home", enters: true);
        GameData.SetLevel(10);
        foreach (var step in Enum.GetValues<HomeStep>()) HomePopupSequence.I.Fill(step, () => TryOpen(step));
    }

    bool TryOpen(HomeStep step)
    {
        if (!due.Remove(step)) return false;
        opened.Add(step);
        screens.LoadPopup("PopUp");
        return true;
    }

    /// <summary>Comes home and closes whatever opens until nothing more does.</summary>
    List<HomeStep> Visit(bool hasNews = false)
    {
        opened.Clear();
        HomePopupSequence.I.HasNews = hasNews;
        HomePopupSequence.I.Begin();
        HomePopupSequence.I.LookAfter(0.1f);
        while (hand.WaitUntil(() => screens.IsPopUpShowing, atMost: 1))
        {
            hand.Wait(0.5f);
            screens.ExitPopUp();
        }
        return opened;
    }

    [Fact]
    public void Each_kind_of_visit_opens_what_is_due_in_its_own_order()
    {
        due.AddRange([HomeStep.Rating, HomeStep.Tournament, HomeStep.WeeklyChallenge, HomeStep.DailyReward, HomeStep.FullChest, HomeStep.FullChest]);
        Assert.Equal([HomeStep.FullChest, HomeStep.FullChest, HomeStep.DailyReward], Visit());
        Assert.Equal([HomeStep.WeeklyChallenge, HomeStep.Tournament, HomeStep.Rating], Visit());

        due.AddRange([HomeStep.Rating, HomeStep.PiggyBank]);
        Assert.Equal([HomeStep.PiggyBank], Visit());

        due.AddRange([HomeStep.GuildInvitation, HomeStep.PiggyBank, HomeStep.Tournament, HomeStep.MissionPass]);
        Assert.Equal([HomeStep.MissionPass, HomeStep.Tournament, HomeStep.GuildInvitation], Visit(hasNews: true));
        due.AddRange([HomeStep.Tournament, HomeStep.MissionPass]);
        Assert.Empty(Visit(hasNews: true));
    }

    [Fact]
    public void Nothing_opens_over_a_level_or_before_the_first_one()
    {
        due.Add(HomeStep.FullChest);
        HomePopupSequence.I.Begin();
        HomePopupSequence.I.LookAfter(0.1f);
        HomePopupSequence.I.End();
        screens.LoadState("Game");
        HomePopupSequence.I.LookAfter(0.1f);
        hand.Wait(3);
        screens.LoadState("Home");
        hand.Wait(1);
        GameData.SetLevel(0);
        Assert.Empty(Visit());
    }

    [Fact]
    public void What_the_player_opened_is_waited_for()
    {
        due.Add(HomeStep.FullChest);
        HomePopupSequence.I.Begin();
        HomePopupSequence.I.LookAfter(0.1f);
        screens.LoadPopup("PopUp");
        hand.Wait(1);
        Assert.Empty(opened);
        screens.ExitPopUp();
        hand.Wait(1);
        Assert.Equal([HomeStep.FullChest], opened);
    }
}
