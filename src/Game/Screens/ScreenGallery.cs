using Trillium.App;
using Trillium.Board;
using Trillium.DailyReward;
using Trillium.Engine;
using Trillium.Identity;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Gallery pictures of the home screen and its popups, and of the popups around a level.</summary>
static class ScreenGallery
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("home", () => RunAtHome(() => { }));
        gallery.Add("home-new-player", () => RunAtHome(() => { }, level: 2));
        gallery.Add("home-eight-doors", () => RunAtHome(() => { }, minButtons: 8));
        gallery.Add("home-gains", () => RunAtHome(ReturnWithGains, seconds: 1.4f));
        gallery.Add("home-leaving", () => RunAtHome(() => StateHome.I.Play(), seconds: 0.5f));
        gallery.Add("settings", () => RunAtHome(CreateOpenAction("Setting")));
        gallery.Add("settings-phone", () => RunOnPhone(() => RunAtHome(CreateOpenAction("Setting"))));
        gallery.Add("rating", () => RunOnPhone(() => RunAtHome(CreateOpenAction("Rating"))));
        gallery.Add("rating-stars", () => RunOnPhone(() => RunAtHome(() => OpenAndChooseStars(4))));
        gallery.Add("rating-letter", () => RunOnPhone(() => RunAtHome(WriteFeedback)));
        gallery.Add("chest-level", () => RunAtHome(() => Open(new StateChest(Features.I.Get<LevelChest>()))));
        gallery.Add("chest-star", () => RunAtHome(() => Open(new StateChest(Features.I.Get<StarChest>()))));
        gallery.Add("chest-open", () => RunAtHome(() => Open(new StateOpenChest(Features.I.Get<StarChest>())), seconds: 4));
        gallery.Add("chest-open-coins", () => RunAtHome(OpenWithCoins, seconds: 4));
        gallery.Add("reward-coins", () => RunAtHome(() => Show(Reward.Coins(80)), seconds: 0.9f));
        gallery.Add("reward-booster", () => RunAtHome(() => Show(new(BoosterType.Hint.Reward, 2)), seconds: 0.9f));
        gallery.Add("free-coins", () => RunAtHome(CreateOpenAction("StateFreeCoins"), seconds: 4));
        gallery.Add("gate-internet", () => RunAtHome(CreateOpenAction("StateForceInternet")));
        gallery.Add("gate-update", () => RunAtHome(CreateOpenAction("StateForceUpdate")));
        gallery.Add("gate-update-required", () => RunAtHome(() => Open(new StateForceUpdate(isRequired: true))));
        gallery.Add("gate-update-no-browser", () => RunAtHome(UpdateWithoutBrowser, seconds: 1));
        gallery.Add("piggy-bank", () => RunAtHome(CreateOpenAction("StatePiggyBank")));

        gallery.Add("pause", () => RunInLevel(() => Gameplay.I.ShowPausePanel()));
        gallery.Add("pause-phone", () => RunOnPhone(() => RunInLevel(() => Gameplay.I.ShowPausePanel())));
        gallery.Add("time-up", () => RunInLevel(BoardGallery.Lose, seconds: 3));
        gallery.Add("time-up-pair", () => RunInLevel(BoardGallery.LoseWithPair, seconds: 3));
        gallery.Add("time-up-board", () => RunInLevel(ShowBoardBehindPopup, seconds: 1));
        gallery.Add("time-up-coins", () => RunInLevel(LoseWithoutVideos, seconds: 3));
        gallery.Add("time-up-stars", () => RunInLevel(BoardGallery.Lose, buttonText: "GIVE UP", seconds: 3));
        gallery.Add("time-up-streak", () => RunInLevel(LoseAfterManyWins, buttonText: "GIVE UP", seconds: 3));
        gallery.Add("fail", () => RunInLevel(CreateOpenAction("Fail")));
        gallery.Add("fail-way-home", () => RunInLevel(CreateOpenAction("Fail"), chestWins: 5));
        gallery.Add("won-piggy-bank", () => RunInLevel(Win, seconds: 2));
        gallery.Add("won-stars", () => RunInLevel(Win, level: 8, seconds: 2.6f));
        gallery.Add("won-new-tiles", () => RunInLevel(Win, level: 4, packProgress: 3, seconds: 1.2f));
        gallery.Add("won-pack", () => RunInLevel(Win, level: 4, packProgress: 3, seconds: 4));
        gallery.Add("won-half-pack", () => RunInLevel(WinHalfPack, level: 4, seconds: 4));
        gallery.Add("won-clear", () => RunInLevel(Win, level: 5, seconds: 3));
        gallery.Add("won-all-tiles", () => RunInLevel(CreateOpenAction(StateClear.Id), level: 1990, seconds: 3));
        gallery.Add("won-way-home", () => RunInLevel(Win, level: 5, chestWins: 4, seconds: 3));

        PassGallery.Register(gallery);
        WeeklyGallery.Register(gallery);
        RaceGallery.Register(gallery);
        gallery.AddStrip("home-gains", 2.4f, () => RunAtHome(ReturnWithGains, seconds: 0.9f));
        gallery.AddStrip("won-card", 8, () => RunInLevel(Win, level: 5, seconds: 1.4f));
        gallery.AddStrip("chest", 2.4f, () => RunAtHome(() => Open(new StateOpenChest(Features.I.Get<LevelChest>())), seconds: 0));
        gallery.AddStrip("chest-claimed", 2.4f, () => RunAtHome(ClaimChest, seconds: 1.6f));
        gallery.AddStrip("reward-coins", 2.4f, () => RunAtHome(() => Show(Reward.Coins(80)), seconds: 0));
        gallery.AddStrip("piggy-bank", 3.3f, BreakPiggyBank);
        gallery.AddStrip("popup", 0.6f, () => RunAtHome(CreateOpenAction("StatePiggyBank"), seconds: 0));
        gallery.AddStrip("home-to-level", 3.3f, () => RunAtHome(() => StateHome.I.Play(), seconds: 0));
    }

    static Action CreateOpenAction(string popUpName) => () => StateManager.I.LoadPopup(popUpName);

    /// <summary>Simulates a device with vibration and a store page.</summary>
    sealed class Phone : IHaptics, IStorePage
    {
        public bool IsAvailable => true;
        public void Play(int strength) { }
        public void CheckForUpdate(Action<bool> callback) { }
        public void RequestReview(Action<bool> callback) => callback(true);
        public bool OpenPage() => true;
    }

    /// <summary>A feature that has only a button.</summary>
    sealed class ButtonFeature(bool isRight) : Feature
    {
        public override HomeButton Button { get; } = new(() => new Icon("kit/gift"), "Surprise", () => { }) { IsOnRightSide = isRight };
    }

    static IEnumerator<Wait> RunOnPhone(Func<IEnumerator<Wait>> steps)
    {
        var phone = new Phone();
        Game.Current.Register<IHaptics>(phone);
        Game.Current.Register<IStorePage>(phone);
        return steps();
    }

    static GameState OpenAndChooseStars(int starCount)
    {
        var popUp = StateManager.I.LoadPopup(StateFakeRating.Id)!;
        popUp.FindAll<Control>().First(control => control.Name == $"{starCount} stars").Click();
        return popUp;
    }

    static void WriteFeedback()
    {
        var popUp = OpenAndChooseStars(4);
        popUp.FindAll<PushButton>().First(button => button.Text == "SEND").Click();
        popUp.Find<InputField>()!.Text = "I love the rabbit! Could the frog have a hat, too?\n\nAnd more levels with ice, please.";
    }

    static void UpdateWithoutBrowser()
    {
        Open(new StateForceUpdate(isRequired: true));
        NoBrowserNotice.Show("https://play.example.com/store/apps/details?id=com.example.trillium");
    }

    static void Win() => Gameplay.I.OnWinLevel();

    /// <summary>Loses a level with an empty piggy bank and no videos left to continue, so that the popup offers coins for a video.</summary>
    static void LoseWithoutVideos()
    {
        PiggyBankController.OnBought();
        for (var i = 0; i < FirebaseRemoteConfigMgr.MaxContinueVideosPerDay; i++) SecondChance.CountVideo();
        BoardGallery.Lose();
    }

    internal static void WinManyLevels()
    {
        for (var wins = 0; wins < 18; wins++) Features.I.Get<PlayServicesController>().OnLevelEnd(new(24, LevelOutcome.Won, 0));
    }

    static void LoseAfterManyWins()
    {
        WinManyLevels();
        GameController.I.Page.Combo.RestoreStars(0);
        BoardGallery.Lose();
    }

    static IEnumerator<Wait> BreakPiggyBank()
    {
        yield return Wait.For(RunAtHome(CreateOpenAction("StatePiggyBank")));
        StateManager.I.ShowingPopups[^1].Find<BreakButton>()!.Click();
    }

    static void OpenWithCoins()
    {
        Storage.I.SetText("ChestContent", "C 80");
        Open(new StateOpenChest(Features.I.Get<LevelChest>()));
    }

    static void ClaimChest()
    {
        GameData.IncreaseLevelChestProgress(Constant.LevelsPerChest);
        var chest = StateManager.I.Open(new StateOpenChest(Features.I.Get<LevelChest>()));
        Game.Current.Scope.After(1.8f, chest.OnKeyBack);
    }

    static void ShowBoardBehindPopup()
    {
        BoardGallery.Lose();
        Game.Current.Scope.After(0.6f, () => StateManager.I.LoadPopup(StateTimeUp.Id)!.Find<ShowBoardButton>()!.FadePopUp(isTransparent: true));
    }

    static void ReturnWithGains()
    {
        GameData.IncreaseLevelChestProgress(1);
        GameData.IncreaseStarChestProgress(24);
        Features.I.Get<LevelChest>().Gain.Add(1);
        Features.I.Get<StarChest>().Gain.Add(24);
        ReturnHome();
    }

    static void Open(PopUp popUp) => StateManager.I.Open(popUp);

    /// <summary>Opens the home screen without the popups that it opens automatically.</summary>
    public static IEnumerator<Wait> GoHome(Action? then = null, float seconds = 0)
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.VisitScope.Cancel();
        yield return Wait.Seconds(1);
        then?.Invoke();
        yield return Wait.Seconds(seconds);
    }

    public static IEnumerator<Wait> EnterLevel()
    {
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("play_home", 0);
        yield return Wait.Until(() => !Gameplay.I.Mode.IsBusy);
    }

    static void ReturnHome() => StateHome.I.OnEnter(isAnimated: false);

    static void Show(Reward reward)
    {
        reward.Grant("picture");
        Rewards.Show(reward);
    }

    /// <param name="minButtons">Minimum number of feature buttons at each side.</param>
    static IEnumerator<Wait> RunAtHome(Action action, int level = 24, float seconds = 1.5f, int minButtons = 0)
    {
        Prepare(level, chestWins: 3);
        yield return Wait.Seconds(minButtons > 0 ? 0.5f : 0);
        foreach (var isRight in new[] { false, true })
        {
            var visibleCount = Features.I.All.Count(feature => feature.Button is { } button && button.IsOnRightSide == isRight && button.IsShown());
            for (var i = visibleCount; i < minButtons; i++)
                Features.I.Add(new ButtonFeature(isRight));
        }
        yield return Wait.For(GoHome(action, seconds));
    }

    static void WinHalfPack()
    {
        NewPackController.SetTotalPackUnlocked(43);
        NewPackController.SetLevelProgressUnlockPack(NewPackController.LevelsToUnlockNewObject() - 1);
        Win();
    }

    static IEnumerator<Wait> RunInLevel(
        Action action, int level = 24, int chestWins = 1, int packProgress = 1, string? buttonText = null, float seconds = 1.5f)
    {
        Prepare(level, chestWins);
        NewPackController.SetLevelProgressUnlockPack(packProgress);
        yield return Wait.For(EnterLevel());
        yield return Wait.For(BoardGallery.TakeTriples(4));
        action();
        yield return Wait.Seconds(seconds);
        if (buttonText is null) yield break;
        StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(each => each.Text == buttonText).Click();
        yield return Wait.Seconds(0.6f);
    }

    static void Prepare(int level, int chestWins)
    {
        BoardGallery.SkipToLevel(level);
        GameData.EnterSession();
        GameData.EnterSession();
        FirebaseRemoteConfigMgr.Fetch();
        // Otherwise each won level would lead home.
        DailyRewardFeature.OnSeen();
        Stock.Coins.Set(1250);
        GameData.SetStarChestProgress(level * 25);
        GameData.IncreaseLevelChestProgress(chestWins);
        PiggyBankController.IncreaseProgress(3500);
        foreach (var lesson in new[] { "ComboBar", "Undo", "Hint", "Shuffle", "Extra" })
            new Stored<bool>($"QL_Show{lesson}", false, StorageScope.Account).Value = true;
    }
}
