using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Registers the home screen, the level screen and their popups. Connects <see cref="LevelFlow"/> to the end of a level.</summary>
public static class ScreensModule
{
    public static void Register(Game game)
    {
        var screens = game.Get<StateManager>();
        screens.AddState("Home", () => new StateHome());
        screens.AddState("Game", () => new StateGame());

        screens.AddPopUp(StatePiggyBankAnimation.Id, () => new StatePiggyBankAnimation());
        screens.AddPopUp(StateStarMultiple.Id, () => new StateStarMultiple());
        screens.AddPopUp(StateNewPackProgress.Id, () => new StateNewPackProgress());
        screens.AddPopUp(StateNewPack.Id, () => new StateNewPack());
        screens.AddPopUp(StateClear.Id, () => new StateClear());

        screens.AddPopUp(Gameplay.PausePopUp, () => new StatePause());
        screens.AddPopUp(StateTimeUp.Id, () => new StateTimeUp());
        screens.AddPopUp(StateFail.Id, () => new StateFail());

        screens.AddPopUp(StatePiggyBank.Id, () => new StatePiggyBank());
        screens.AddPopUp(StateFreeCoins.Id, () => new StateFreeCoins());
        screens.AddPopUp(StateSetting.Id, () => new StateSetting());
        screens.AddPopUp(StateRating.Id, () => new StateRating());
        screens.AddPopUp(StateFakeRating.Id, () => new StateFakeRating());
        screens.AddPopUp(ForceInternetChecker.PopUpName, () => new StateForceInternet());
        screens.AddPopUp(ForceUpdateChecker.PopUpName, () => new StateForceUpdate(ForceUpdateChecker.IsRequired));

        screens.Transition = game.Persistent.Add(new PetalTransition { Layer = Layers.Transition });
        Gameplay.I.LevelStarted += (_, _) => MusicManager.PlayMusicAtGame();
        Gameplay.I.Won += _ => InterstitialTimer.CountWin();
        Gameplay.I.Won += LevelFlow.I.OnWinLevel;
        Gameplay.I.Lost += LevelFlow.I.OnFailedLevel;
        if (DeveloperPanel.I is { } panel) EventCommands.Register(panel);
    }
}
