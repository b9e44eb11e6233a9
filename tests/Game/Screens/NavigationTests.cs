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

public sealed class WayHomeTests : IDisposable
{
    readonly FreshGame fresh = new();

    public WayHomeTests()
    {
        GameData.SetLevel(14);
        TutorialController.HiddenWereShown.Value = true;
    }

    public void Dispose() => fresh.Dispose();

    [Fact]
    public void Whoever_presses_the_back_key_twice_in_a_level_plays_on()
    {
        StateManager.I.Begin("Game", enters: true);
        Gameplay.I.PlayGame("test", 0);
        Assert.True(fresh.Hand.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        fresh.Hand.Press(Key.Back);
        fresh.Hand.Wait(0.5f);
        Assert.True(StateManager.I.IsShowingPopUp(Gameplay.PausePopUp));
        fresh.Hand.Press(Key.Back);
        fresh.Hand.Wait(4);
        Assert.False(StateManager.I.IsPopUpShowing);
        Assert.Equal("Game", StateManager.I.CurrentStateName);
        Assert.True(GameController.I.Level!.IsPlaying);
    }

    [Theory]
    [InlineData("RESTART", true, 0, "level_start, level_end, Pause_Restart, level_start, level_end")]
    [InlineData("RESTART", false, 3, "level_start, level_end, Pause_Restart")]
    [InlineData("HOME", true, 3, "level_start, level_end, level_end")]
    public void What_becomes_of_a_level_is_noted_and_beginning_it_anew_ends_the_streak(string way, bool isPlayed, int streak, string notes)
    {
        List<string> events = [];
        fresh.Game.Register<IAnalytics>(new Notebook(events));
        var streakNow = new Stored<int>("GPGSwinstreak", 0, Fate.Account) { Value = 3 };
        StateManager.I.Begin("Game", enters: true);
        Gameplay.I.PlayGame("test", 0);
        Assert.True(fresh.Hand.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        if (isPlayed) GameController.I.Level!.Tap(GameController.I.Level.FreeTiles.First());
        Gameplay.I.OnFailedLevel();
        StateManager.I.ExitPopUpAll();
        fresh.Hand.Wait(1);
        Gameplay.I.ShowPausePanel();
        fresh.Hand.Wait(1);
        fresh.Hand.Tap(StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.Text == way));
        fresh.Hand.Wait(2);
        Assert.Equal(streak, streakNow.Value);
        Assert.Equal(notes, string.Join(", ",
            events.Select(line => line.Split(' ')[0]).Where(name => name.Contains("level_") || name.Contains("Restart"))));
    }

    [Fact]
    public void Who_taps_the_price_of_a_second_chance_twice_pays_once()
    {
        Stock.Coins.Set(5000);
        StateManager.I.Begin("Game", enters: true);
        Gameplay.I.PlayGame("test", 0);
        Assert.True(fresh.Hand.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        Gameplay.I.OnFailedLevel();
        fresh.Hand.Wait(1);
        var price = StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.Icon == "kit/coin" && button is not VideoButton);
        fresh.Hand.Tap(price);
        fresh.Hand.Tap(price);
        fresh.Hand.Wait(2);
        Assert.Equal((4100, false), (Stock.Coins.Count, StateManager.I.IsPopUpShowing));
    }

    [Fact]
    public void Who_gives_up_hears_first_what_is_lost_and_loses_the_level_once()
    {
        List<LevelOutcome> told = [];
        Features.I.Add(new Witness(told));
        StateManager.I.Begin("Game", enters: true);
        Gameplay.I.PlayGame("test", 0);
        Assert.True(fresh.Hand.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        Gameplay.I.OnFailedLevel();
        fresh.Hand.Wait(1);
        Tap("GIVE UP");
        Assert.Empty(told);
        Assert.Contains(StateManager.I.ShowingPopups[^1].FindAll<Label>(), label => label.Text == Witness.Warning);
        Tap("GIVE UP");
        Assert.Equal([LevelOutcome.Lost], told);
        Tap("HOME");
        Assert.Equal([LevelOutcome.Lost], told);

        void Tap(string word)
        {
            fresh.Hand.Tap(StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.Text == word));
            fresh.Hand.Wait(2);
        }
    }

    [Theory]
    [InlineData(0, 5)]
    [InlineData(4, 15)]
    public void All_doors_of_home_stand_where_they_can_be_tapped(int more, int least)
    {
        for (var i = 0; i < 2 * more; i++) Features.I.Add(new Neighbour(isRight: i % 2 == 0));
        GameData.SetLevel(40);
        GameData.EnterSession();
        GameData.EnterSession();
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Hand.Wait(1.2f);
        StateManager.I.Begin("Home", enters: true);
        fresh.Hand.Wait(0.5f);
        var doors = StateHome.I.FindAll<SideButton>().Where(door => door.IsActive).ToList();
        Assert.InRange(doors.Count, least, 16);
        Assert.All(doors, door => Assert.Equal(door, fresh.Game.Pointers.At(door.CanvasArea.Center + new Vector2(0, 75))));
    }

    [Theory]
    [InlineData(false, "NEXT")]
    [InlineData(true, "HOME")]
    public void After_a_win_new_tiles_are_shown_once_and_a_full_chest_leads_home(bool isFull, string way)
    {
        if (isFull) GameData.IncreaseLevelChestProgress(Constant.LevelChestRewardTime);
        NewPackController.LevelsOfNewTiles = 6;
        StateManager.I.Begin("Game", enters: true);
        LevelRoad.I.DecideWhereToGo();
        fresh.Hand.Wait(3);
        Assert.True(StateManager.I.IsShowingPopUp(StateNewPack.Id));
        StateManager.I.ExitPopUpAll();
        fresh.Hand.Wait(1);
        LevelRoad.I.DecideWhereToGo();
        fresh.Hand.Wait(1);
        Assert.Equal(way, Assert.Single(StateManager.I.ShowingPopups).FindAll<PushButton>().Single(button => button.IsActive).Text);
    }

    [Fact]
    public void What_was_offered_leaves_the_player_alone_for_the_rest_of_the_day()
    {
        GameData.EnterSession();
        GameData.EnterSession();
        FirebaseRemoteConfigMgr.Fetch();
        GameData.SetRemoveAds();
        PiggyBankController.IncreaseProgress(PiggyBankController.BuyableFrom);
        SpecialOfferController.Init();
        fresh.Hand.Wait(1);
        for (var day = 0; day < 2; day++)
        {
            Assert.Equal(["StatePiggyBank", "StateSpecialOffer", "DailyReward"], Opened());
            Assert.Empty(Opened());
            ((HandClock)fresh.Game.Time).Pass(TimeSpan.FromDays(1));
        }

        List<string> Opened()
        {
            HomeMoment[] offers = [HomeMoment.DailyReward, HomeMoment.SpecialOffer, HomeMoment.PiggyBank];
            foreach (var step in Features.I.All.SelectMany(feature => feature.Steps).Where(step => offers.Contains(step.Moment)).ToArray())
                step.Open();
            List<string> opened = [.. StateManager.I.ShowingPopups.Select(popUp => popUp.Name)];
            StateManager.I.ExitPopUpAll();
            fresh.Hand.Wait(1);
            return opened;
        }
    }

    [Fact]
    public void Before_the_last_chance_one_sees_the_board_as_long_as_a_key_is_held()
    {
        StateManager.I.Begin("Game", enters: true);
        Gameplay.I.PlayGame("test", 0);
        fresh.Hand.Wait(3);
        var popUp = StateManager.I.LoadPopup(StateTimeUp.Id)!;
        fresh.Hand.Wait(1);
        var (key, shade) = (popUp.Find<BoardKey>()!, fresh.Game.Root.FindAll<Canvas>().First(canvas => canvas.Name == "shade"));
        Assert.Equal((1, 1), (popUp.Panel!.Alpha, shade.Alpha));
        fresh.Hand.Send(key.CanvasArea.Center, FingerPhase.Began);
        fresh.Hand.Wait(0.4f);
        Assert.Equal((0, 0, true), (popUp.Panel!.Alpha, shade.Alpha, shade.IsListening));
        fresh.Hand.Send(key.CanvasArea.Center, FingerPhase.Ended);
        fresh.Hand.Wait(0.4f);
        Assert.Equal((1, 1), (popUp.Panel!.Alpha, shade.Alpha));
    }

    [Fact]
    public void A_bar_waits_as_it_was_seen_until_its_gains_fly_in_once()
    {
        var chest = Features.I.Get<StarChest>();
        GameData.SetStarChestProgress(950);
        StateManager.I.Begin("Home", enters: true);
        chest.OnLevelEnd(new(14, LevelOutcome.Won, Stars: 120));
        StateHome.I.Refresh();
        Assert.Equal("950/1000", Shown());
        StateHome.I.OnEnter(isAnimated: false);
        fresh.Hand.Wait(2.5f);
        Assert.Equal(("Claim", 0), (Shown(), chest.Gain.SinceHome));

        string Shown() => StateHome.I.FindAll<ChestBar>().First(bar => bar.Chest == chest).Find<ProgressBar>()!.Text;
    }

    sealed class Neighbour(bool isRight) : Feature
    {
        public override HomeDoor Door { get; } = new(() => new Icon("kit/gift"), "Neighbour", () => { }) { IsRight = isRight };
    }

    sealed class Witness(List<LevelOutcome> told) : Feature
    {
        public const string Warning = "Your hat";
        public override Box Loss => new Label(Warning, Look.Text);
        public override void OnLevelEnd(LevelResult result) => told.Add(result.Outcome);
    }
}
