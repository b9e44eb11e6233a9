using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Gallery pictures of the home screen and of the screens that follow a level.</summary>
static class ScreenGallery
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("home", () => AtHome(() => { }));
        gallery.Add("home-new-player", () => AtHome(() => { }, level: 2));
        gallery.Add("home-eight-doors", () => AtHome(() => { }, minButtons: 8));
        gallery.Add("home-gains", () => AtHome(GainFromLevel, seconds: 1.4f));
        gallery.Add("home-leaving", () => AtHome(() => StateHome.I.Play(), seconds: 0.5f));
        gallery.Add("settings", () => AtHome(OpenAction("Setting")));
        gallery.Add("settings-phone", () => OnPhone(() => AtHome(OpenAction("Setting"))));
        gallery.Add("rating", () => OnPhone(() => AtHome(OpenAction("Rating"))));
        gallery.Add("rating-stars", () => OnPhone(() => AtHome(() => ChooseStars(4))));
        gallery.Add("rating-letter", () => OnPhone(() => AtHome(WriteFeedback)));
        gallery.Add("chest-level", () => AtHome(() => Open(new StateChest(Features.I.Get<LevelChest>()))));
        gallery.Add("chest-star", () => AtHome(() => Open(new StateChest(Features.I.Get<StarChest>()))));
        gallery.Add("chest-open", () => AtHome(() => Open(new StateOpenChest(Features.I.Get<StarChest>())), seconds: 4));
        gallery.Add("chest-open-coins", () => AtHome(OpenWithCoins, seconds: 4));
        gallery.Add("reward-coins", () => AtHome(() => Show(Reward.Coins(80)), seconds: 0.9f));
        gallery.Add("reward-booster", () => AtHome(() => Show(new(BoosterType.Hint.Reward, 2)), seconds: 0.9f));
        gallery.Add("free-coins", () => AtHome(OpenAction("StateFreeCoins"), seconds: 4));
        gallery.Add("gate-internet", () => AtHome(OpenAction("StateForceInternet")));
        gallery.Add("gate-update", () => AtHome(OpenAction("StateForceUpdate")));
        gallery.Add("gate-update-required", () => AtHome(() => Open(new StateForceUpdate(isRequired: true))));
        gallery.Add("gate-update-no-browser", () => AtHome(UpdateWithoutBrowser, seconds: 1));
        gallery.Add("piggy-bank", () => AtHome(OpenAction("StatePiggyBank")));

        gallery.Add("pause", () => InLevel(() => Gameplay.I.ShowPausePanel()));
        gallery.Add("pause-phone", () => OnPhone(() => InLevel(() => Gameplay.I.ShowPausePanel())));
        gallery.Add("time-up", () => InLevel(BoardGallery.Lose, seconds: 3));
        gallery.Add("time-up-board", () => InLevel(LookAtBoard, seconds: 1));
        gallery.Add("time-up-coins", () => InLevel(LoseWithoutVideos, seconds: 3));
        gallery.Add("time-up-stars", () => InLevel(BoardGallery.Lose, button: "GIVE UP", seconds: 3));
        gallery.Add("fail", () => InLevel(OpenAction("Fail")));
        gallery.Add("won-piggy-bank", () => InLevel(Win, seconds: 2));
        gallery.Add("won-stars", () => InLevel(Win, level: 8, seconds: 2.6f));
        gallery.Add("won-new-tiles", () => InLevel(Win, level: 4, packProgress: 3, seconds: 1.2f));
        gallery.Add("won-pack", () => InLevel(Win, level: 4, packProgress: 3, seconds: 4));
        gallery.Add("won-half-pack", () => InLevel(WinHalfPack, level: 4, seconds: 4));
        gallery.Add("won-clear", () => InLevel(Win, level: 5, seconds: 3));
        gallery.Add("won-all-tiles", () => InLevel(OpenAction(StateClear.Id), level: 1990, seconds: 3));
        gallery.Add("won-way-home", () => InLevel(Win, level: 5, levelChest: 4, seconds: 3));

        PassGallery.Register(gallery);
        WeeklyGallery.Register(gallery);
        RaceGallery.Register(gallery);
        gallery.AddStrip("home-gains", 2.4f, () => AtHome(GainFromLevel, seconds: 0.9f));
        gallery.AddStrip("won-card", 8, () => InLevel(Win, level: 5, seconds: 1.4f));
        gallery.AddStrip("chest", 2.4f, () => AtHome(() => Open(new StateOpenChest(Features.I.Get<LevelChest>())), seconds: 0));
        gallery.AddStrip("chest-claimed", 2.4f, () => AtHome(ClaimChest, seconds: 1.6f));
        gallery.AddStrip("reward-coins", 2.4f, () => AtHome(() => Show(Reward.Coins(80)), seconds: 0));
        gallery.AddStrip("piggy-bank", 3.3f, BreakPiggyBank);
        gallery.AddStrip("popup", 0.6f, () => AtHome(OpenAction("StatePiggyBank"), seconds: 0));
        gallery.AddStrip("home-to-level", 3.3f, () => AtHome(() => StateHome.I.Play(), seconds: 0));
    }

    static Action OpenAction(string popUp) => () => StateManager.I.LoadPopup(popUp);

    /// <summary>A device with vibration and a store page.</summary>
    sealed class Phone : IHaptics, IStorePage
    {
        public bool IsAvailable => true;
        public void Play(int strength) { }
        public void CheckForUpdate(Action<bool> callback) { }
        public void RequestReview(Action<bool> callback) => callback(true);
        public bool Open() => true;
    }

    /// <summary>A feature that has only a button.</summary>
    sealed class ButtonFeature(bool isRight) : Feature
    {
        public override HomeButton Button { get; } = new(() => new Icon("kit/gift"), "Surprise", () => { }) { IsRight = isRight };
    }

    static IEnumerator<Wait> OnPhone(Func<IEnumerator<Wait>> steps)
    {
        var phone = new Phone();
        Game.Current.Register<IHaptics>(phone);
        Game.Current.Register<IStorePage>(phone);
        return steps();
    }

    static GameState ChooseStars(int stars)
    {
        var popUp = StateManager.I.LoadPopup(StateFakeRating.Id)!;
        popUp.FindAll<Control>().First(control => control.Name == $"{stars} stars").Click();
        return popUp;
    }

    static void WriteFeedback()
    {
        var popUp = ChooseStars(4);
        popUp.FindAll<PushButton>().First(button => button.Text == "SEND").Click();
        popUp.Find<InputField>()!.Text = "I love the rabbit! Could the frog have a hat, too?\n\nAnd more levels with ice, please.";
    }

    static void UpdateWithoutBrowser()
    {
        Open(new StateForceUpdate(isRequired: true));
        NoBrowserNotice.Show("https://play.example.com/store/apps/details?id=com.example.trillium");
    }

    static void Win() => Gameplay.I.OnWinLevel();

    /// <summary>Loses after the daily limit of videos, with little in the piggy bank: the popup then offers coins for a video.</summary>
    static void LoseWithoutVideos()
    {
        PiggyBankController.OnBought();
        for (var i = 0; i < FirebaseRemoteConfigMgr.OptionLimitContinueVideo; i++) SecondChance.CountVideo();
        BoardGallery.Lose();
    }

    static IEnumerator<Wait> BreakPiggyBank()
    {
        yield return Wait.For(AtHome(OpenAction("StatePiggyBank")));
        StateManager.I.ShowingPopups[^1].Find<BreakButton>()!.Click();
    }

    static void OpenWithCoins()
    {
        new Stored<string>("ChestContent", "", StorageScope.Account).Value = "C 80";
        Open(new StateOpenChest(Features.I.Get<LevelChest>()));
    }

    static void ClaimChest()
    {
        var chest = StateManager.I.Open(new StateOpenChest(Features.I.Get<LevelChest>()));
        Game.Current.Scope.After(1.8f, chest.OnKeyBack);
    }

    static void LookAtBoard()
    {
        BoardGallery.Lose();
        Game.Current.Scope.After(0.6f, () => StateManager.I.LoadPopup(StateTimeUp.Id)!.Find<ShowBoardButton>()!.SetTransparent(isTransparent: true));
    }

    static void GainFromLevel()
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
    static IEnumerator<Wait> AtHome(Action then, int level = 24, float seconds = 1.5f, int minButtons = 0)
    {
        Prepare(level, levelChest: 3);
        yield return Wait.Seconds(minButtons > 0 ? 0.5f : 0);
        foreach (var isRight in new[] { false, true })
        {
            var visibleCount = Features.I.All.Count(feature => feature.Button is { } button && button.IsRight == isRight && button.IsShown());
            for (var i = visibleCount; i < minButtons; i++)
                Features.I.Add(new ButtonFeature(isRight));
        }
        yield return Wait.For(GoHome(then, seconds));
    }

    static void WinHalfPack()
    {
        NewPackController.SetTotalPackUnlocked(43);
        NewPackController.SetLevelProgressUnlockPack(NewPackController.LevelsToUnlockNewObject() - 1);
        Win();
    }

    static IEnumerator<Wait> InLevel(
        Action then, int level = 24, int levelChest = 1, int packProgress = 1, string? button = null, float seconds = 1.5f)
    {
        Prepare(level, levelChest);
        NewPackController.SetLevelProgressUnlockPack(packProgress);
        yield return Wait.For(EnterLevel());
        yield return Wait.For(BoardGallery.TakeTriples(4));
        then();
        yield return Wait.Seconds(seconds);
        if (button is null) yield break;
        StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(each => each.Text == button).Click();
        yield return Wait.Seconds(0.6f);
    }

    static void Prepare(int level, int levelChest)
    {
        BoardGallery.SkipToLevel(level);
        GameData.EnterSession();
        GameData.EnterSession();
        FirebaseRemoteConfigMgr.Fetch();
        Stock.Coins.Set(1250);
        GameData.SetStarChestProgress(level * 25);
        GameData.IncreaseLevelChestProgress(levelChest);
        PiggyBankController.IncreaseProgress(3500);
        foreach (var lesson in new[] { "ComboBar", "Undo", "Hint", "Shuffle", "Extra" })
            new Stored<bool>($"QL_Show{lesson}", false, StorageScope.Account).Value = true;
    }
}
