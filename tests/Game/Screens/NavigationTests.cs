using System.Numerics;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Shop;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class NavigationTests : IDisposable
{
    readonly FreshGame fresh = new();

    public NavigationTests()
    {
        GameData.SetLevel(14);
        TutorialController.IsHiddenPictureLessonCompleted.Value = true;
    }

    public void Dispose() => fresh.Dispose();

    [Fact]
    public void Second_press_of_the_back_key_resumes_the_level()
    {
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0);
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        fresh.Input.Press(Key.Back);
        fresh.Input.Wait(0.5f);
        Assert.True(StateManager.I.IsShowingPopUp(Gameplay.PausePopUp));
        fresh.Input.Press(Key.Back);
        fresh.Input.Wait(4);
        Assert.False(StateManager.I.IsPopUpShowing);
        Assert.Equal("Game", StateManager.I.CurrentStateName);
        Assert.True(GameController.I.Level!.IsPlaying);
    }

    [Theory]
    [InlineData("RESTART", true, 0, "level_start, level_end, Pause_Restart, level_start, level_end")]
    [InlineData("RESTART", false, 3, "level_start, level_end, Pause_Restart")]
    [InlineData("HOME", true, 3, "level_start, level_end, level_end")]
    public void Restart_after_a_move_ends_the_win_streak_and_is_tracked(string buttonText, bool hasMoved, int expectedStreak, string expectedEvents)
    {
        List<string> events = [];
        fresh.Game.Register<IAnalytics>(new RecordingAnalytics(events));
        var storedStreak = new Stored<int>("GPGSwinstreak", 0, StorageScope.Account) { Value = 3 };
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0);
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        if (hasMoved) GameController.I.Level!.Tap(GameController.I.Level.FreeTiles.First());
        Gameplay.I.OnFailedLevel();
        StateManager.I.ExitPopUpAll();
        fresh.Input.Wait(1);
        Gameplay.I.ShowPausePanel();
        fresh.Input.Wait(1);
        fresh.Input.Tap(StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.Text == buttonText));
        fresh.Input.Wait(2);
        Assert.Equal(expectedStreak, storedStreak.Value);
        Assert.Equal(expectedEvents, string.Join(", ",
            events.Select(line => line.Split(' ')[0]).Where(name => name.Contains("level_") || name.Contains("Restart"))));
    }

    [Fact]
    public void Double_tap_on_the_pay_button_of_a_second_chance_pays_once()
    {
        Stock.Coins.Set(5000);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0);
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        Gameplay.I.OnFailedLevel();
        fresh.Input.Wait(1);
        var payButton = StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(each => each.Icon == "kit/coin" && each is not VideoButton);
        fresh.Input.Tap(payButton);
        fresh.Input.Tap(payButton);
        fresh.Input.Wait(2);
        Assert.Equal((4100, false), (Stock.Coins.Count, StateManager.I.IsPopUpShowing));
    }

    [Fact]
    public void Click_meant_for_the_next_tile_does_not_pay_for_a_second_chance()
    {
        Stock.Coins.Set(5000);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0);
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        Gameplay.I.OnFailedLevel();
        fresh.Input.Wait(0.4f);
        fresh.Input.Tap(StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(each => each.Icon == "kit/coin" && each is not VideoButton));
        fresh.Input.Wait(1);
        Assert.Equal((5000, StateTimeUp.Id), (Stock.Coins.Count, StateManager.I.ShowingPopups.Single().Name));
    }

    [Fact]
    public void Double_tap_on_the_button_to_give_up_shows_what_is_lost_and_does_not_lose_it()
    {
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0);
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        GameController.I.Page.Combo.RestoreStars(6);
        Gameplay.I.OnFailedLevel();
        fresh.Input.Wait(1);
        var button = StateManager.I.ShowingPopups[^1].Find<PushButton>("GIVE UP")!;
        fresh.Input.Tap(button);
        fresh.Input.Wait(0.2f);
        fresh.Input.Tap(button);
        fresh.Input.Wait(2);
        Assert.Equal(StateTimeUp.Id, StateManager.I.ShowingPopups.Single().Name);
        Assert.Contains(StateManager.I.ShowingPopups[^1].FindAll<Label>(), label => label.Text == "You will lose your collected stars!");
    }

    [Fact]
    public void Pause_warns_that_leaving_gives_up_the_level_once_the_player_has_taken_a_tile()
    {
        GameData.SetLevel(23);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0);
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        Assert.False(IsWarned());
        GameController.I.Level!.Tap(GameController.I.Level.FreeTiles.First());
        Assert.True(IsWarned());

        bool IsWarned()
        {
            Gameplay.I.ShowPausePanel();
            fresh.Input.Wait(1);
            var isWarned = StateManager.I.ShowingPopups.Single().FindAll<Label>()
                .Any(label => label is { IsActive: true, Text: "HOME and RESTART give up this level" });
            StateManager.I.ExitPopUp();
            fresh.Input.Wait(1);
            return isWarned;
        }
    }

    [Fact]
    public void Players_learn_that_they_lose_their_wins_in_a_row_before_they_give_up()
    {
        var storedStreak = new Stored<int>("GPGSwinstreak", 0, StorageScope.Account) { Value = 18 };
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0);
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        Gameplay.I.OnFailedLevel();
        fresh.Input.Wait(1);
        var secondChance = StateManager.I.ShowingPopups.Single();
        List<string> texts = [];
        while (StateManager.I.ShowingPopups.Contains(secondChance))
        {
            Assert.Equal(18, storedStreak.Value);
            texts.AddRange(secondChance.FindAll<Label>().Select(label => label.Text));
            fresh.Input.Tap(secondChance.Find<PushButton>("GIVE UP")!);
            fresh.Input.Wait(2);
        }
        Assert.Contains("You will lose your 18 wins in a row!", texts);
        Assert.Equal(0, storedStreak.Value);
    }

    [Theory]
    [InlineData(0, 7, "7|You will lose all you have collected!")]
    [InlineData(3, 0, "3|You will lose your collected stars!")]
    public void Giving_up_first_shows_what_is_lost_and_then_loses_the_level_once(int stars, int guests, string warning)
    {
        List<LevelOutcome> outcomes = [];
        Features.I.Add(new RecordingFeature(outcomes) { Points = guests });
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0);
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        GameController.I.Page.Combo.RestoreStars(stars);
        Gameplay.I.OnFailedLevel();
        fresh.Input.Wait(1);
        Tap("GIVE UP");
        Assert.Equal(warning, string.Join('|', StateManager.I.ShowingPopups[^1].Find<CollectedItemsWarning>()!.FindAll<Label>()
            .Where(label => label.IsActive).Select(label => label.Text)));
        Tap("GIVE UP");
        Assert.Empty(outcomes);
        Assert.Contains(StateManager.I.ShowingPopups[^1].FindAll<Label>(), label => label.Text == RecordingFeature.CostText);
        Tap("GIVE UP");
        Assert.Equal([LevelOutcome.Lost], outcomes);
        Tap("HOME");
        Assert.Equal([LevelOutcome.Lost], outcomes);

        void Tap(string text)
        {
            fresh.Input.Tap(StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.Text == text));
            fresh.Input.Wait(2);
        }
    }

    [Theory]
    [InlineData(0, 5)]
    [InlineData(4, 15)]
    public void All_side_buttons_of_the_home_screen_can_be_tapped(int addedPerSide, int minCount)
    {
        for (var i = 0; i < 2 * addedPerSide; i++) Features.I.Add(new FeatureWithButton(isRight: i % 2 == 0));
        GameData.SetLevel(40);
        GameData.EnterSession();
        GameData.EnterSession();
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Input.Wait(1.2f);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Input.Wait(0.5f);
        var buttons = StateHome.I.FindAll<SideButton>().Where(button => button.IsActive).ToList();
        Assert.InRange(buttons.Count, minCount, int.MaxValue);
        Assert.All(buttons, button => Assert.Equal(button, fresh.Game.Pointers.HitTest(button.CanvasArea.Center + new Vector2(0, 75))));
    }

    [Theory]
    [InlineData(false, "NEXT")]
    [InlineData(true, "HOME")]
    public void New_tiles_are_shown_once_after_a_win_and_a_full_chest_leads_home(bool isChestFull, string buttonText)
    {
        if (isChestFull) GameData.IncreaseLevelChestProgress(Constant.LevelsPerChest);
        NewPackController.LevelsForNewTiles = 6;
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        LevelFlow.I.DecideWhereToGo();
        fresh.Input.Wait(3);
        Assert.True(StateManager.I.IsShowingPopUp(StateNewPack.Id));
        StateManager.I.ExitPopUpAll();
        fresh.Input.Wait(1);
        LevelFlow.I.DecideWhereToGo();
        fresh.Input.Wait(1);
        Assert.Equal(buttonText, Assert.Single(StateManager.I.ShowingPopups).FindAll<PushButton>().Single(button => button.IsActive).Text);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1000, false)]
    public void Lost_level_promises_new_tiles_only_while_some_are_locked(int unlockedPacks, bool expected)
    {
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        NewPackController.SetTotalPackUnlocked(unlockedPacks);
        Assert.Equal(expected, StateManager.I.LoadPopup(StateFail.Id)!.Find<PackProgress>()!.IsActive);
    }

    [Theory]
    [InlineData("true", StateStarMultiple.Id)]
    [InlineData("false", StateClear.Id)]
    public void Stars_can_be_multiplied_only_if_the_game_has_videos(string hasAds, string expectedPopUp)
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["HasAds"] = hasAds });
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        GameController.I.Page.Combo.RestoreStars(6);
        LevelFlow.I.Continue(StateStarMultiple.Id);
        Assert.Equal(expectedPopUp, Assert.Single(StateManager.I.ShowingPopups).Name);
    }

    [Fact]
    public void Each_offer_opens_by_itself_only_once_a_day()
    {
        GameData.EnterSession();
        GameData.EnterSession();
        FirebaseRemoteConfigMgr.Fetch();
        GameData.SetRemoveAds();
        SpecialOfferController.Init();
        fresh.Input.Wait(1);
        PiggyBankController.IncreaseProgress(PiggyBankController.MinCoinsToBuy);
        for (var day = 0; day < 2; day++)
        {
            Assert.Equal(["StatePiggyBank", "StateSpecialOffer", "DailyReward"], OpenOffers());
            Assert.Empty(OpenOffers());
            fresh.Clock.Advance(TimeSpan.FromDays(1));
        }

        List<string> OpenOffers()
        {
            HomeStepKind[] offers = [HomeStepKind.DailyReward, HomeStepKind.SpecialOffer, HomeStepKind.PiggyBank];
            foreach (var step in Features.I.All.SelectMany(feature => feature.HomeSteps).Where(step => offers.Contains(step.Kind)).ToArray())
                step.Open();
            List<string> opened = [.. StateManager.I.ShowingPopups.Select(popUp => popUp.Name)];
            StateManager.I.ExitPopUpAll();
            fresh.Input.Wait(1);
            return opened;
        }
    }

    [Fact]
    public void Second_chance_popup_is_hidden_while_its_board_button_is_held()
    {
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0);
        fresh.Input.Wait(3);
        var popUp = StateManager.I.LoadPopup(StateTimeUp.Id)!;
        fresh.Input.Wait(1);
        var (button, shade) = (popUp.Find<ShowBoardButton>()!, fresh.Game.Root.FindAll<Canvas>().First(canvas => canvas.Name == "shade"));
        Assert.Equal((1, 1), (popUp.Panel!.Alpha, shade.Alpha));
        fresh.Input.Send(button.CanvasArea.Center, FingerPhase.Began);
        fresh.Input.Wait(0.4f);
        Assert.Equal((0, 0, true), (popUp.Panel!.Alpha, shade.Alpha, shade.IsInteractive));
        fresh.Input.Send(button.CanvasArea.Center, FingerPhase.Ended);
        fresh.Input.Wait(0.4f);
        Assert.Equal((1, 1), (popUp.Panel!.Alpha, shade.Alpha));
    }

    [Fact]
    public void Chest_bar_shows_the_old_value_until_the_new_stars_have_flown_in()
    {
        var chest = Features.I.Get<StarChest>();
        GameData.SetStarChestProgress(950);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        chest.OnLevelEnd(new(14, LevelOutcome.Won, Stars: 120));
        StateHome.I.Refresh();
        Assert.Equal("950/1,000", GetText());
        StateHome.I.OnEnter(isAnimated: false);
        fresh.Input.Wait(2.5f);
        Assert.Equal(("Claim", 0), (GetText(), chest.Gain.NotShownAtHome));

        string GetText() => StateHome.I.FindAll<ChestBar>().First(bar => bar.Chest == chest).Find<ProgressBar>()!.Text;
    }

    [Fact]
    public void New_stars_do_not_fly_across_another_page()
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        Features.I.Get<StarChest>().OnLevelEnd(new(14, LevelOutcome.Won, Stars: 120));
        StateHome.I.OnEnter(isAnimated: false);
        fresh.Input.Wait(1.2f);
        var flight = fresh.Game.Persistent.FindAll<Canvas>().Single(canvas => canvas.Layer == Layers.FlyIns);
        Assert.True(flight.IsShown && flight.Children.Count > 0);
        StateHome.I.Pages.Choose(TabType.Shop);
        fresh.Input.Wait(0.1f);
        Assert.False(flight.IsShown);
    }

    sealed class FeatureWithButton(bool isRight) : Feature
    {
        public override HomeButton Button { get; } = new(() => new Icon("kit/gift"), "Neighbour", () => { }) { IsOnRightSide = isRight };
    }

    sealed class RecordingFeature(List<LevelOutcome> outcomes) : Feature, ITileGuests
    {
        public const string CostText = "Your hat";
        public override Box GiveUpCost => new Label(CostText, Look.Text);
        public override ITileGuests Guests => this;
        public string Id => "found";
        public bool AreInNextLevel => false;
        public int Points { get; set; }
        public void OnEnterGame(int guestCount) { }
        public void OnGuestFound() { }
        public override void OnLevelEnd(LevelResult result) => outcomes.Add(result.Outcome);
    }
}
