using Trillium.App;
using Trillium.Board;
using Trillium.Engine;

namespace Trillium.Screens;

/// <summary>Brings this room's screens into the house.</summary>
public static class ScreensRoom
{
    public static void Register(Game game)
    {
        var screens = game.Get<StateManager>();
        screens.Add("Home", () => new StateHome());
        screens.Add("Game", () => new StateGame());

        screens.Add("StatePiggyBankAnimation", () => new StatePiggyBankAnimation());
        screens.Add("StarMultiple", () => new StateStarMultiple());
        screens.Add("NewPackProgress", () => new StateNewPackProgress());
        screens.Add("NewPack", () => new StateNewPack());
        screens.Add("Clear", () => new StateClear());

        screens.Add("Pause", () => new StatePause());
        screens.Add("TimeUp", () => new StateTimeUp());
        screens.Add("Fail", () => new StateFail());

        screens.Add("OpenChest", () => new StateOpenChest());
        screens.Add("StateRewardAnim", () => new StateRewardAnim());
        foreach (var chest in HomeChest.All) screens.Add(StateChest.NameOf(chest), () => new StateChest(chest));
        screens.Add("StatePiggyBank", () => new StatePiggyBank());
        screens.Add("Shop", () => new StateFewCoins());
        screens.Add("StateFreeCoins", () => new StateFreeCoins());
        screens.Add("Setting", () => new StateSetting());
        screens.Add("StateForceInternet", () => new StateForceInternet());
        screens.Add("StateForceUpdate", () => new StateForceUpdate());

        screens.Transition = game.Lasting.Add(new StateHomeTransition());
        MergeGameAdapter.I.Won += LevelRoad.I.OnWinLevel;
        MergeGameAdapter.I.Lost += LevelRoad.I.OnFailedLevel;

        HomePlan.I.Doors.Add(StatePiggyBank.Door);
        HomePopupSequence.I.Fill(HomeStep.Update, () => ForceUpdateChecker.I.CheckNeedToUpdate());
        HomePopupSequence.I.Fill(HomeStep.FlyIns, StateHome.TryFlyIn);
        HomePopupSequence.I.Fill(HomeStep.FullChest, StateOpenChest.TryOpen);
        HomePopupSequence.I.Fill(HomeStep.PiggyBank, StatePiggyBank.TryOffer);
    }
}
