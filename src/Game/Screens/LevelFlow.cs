using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Decides what follows a won or lost level, and navigates to it.</summary>
public sealed class LevelFlow
{
    const float MinPause = 0.5f;

    public static LevelFlow I => Game.Current.Get(() => new LevelFlow());

    /// <summary>Shows the screens that follow a win.</summary>
    public void OnWinLevel(int level)
    {
        var route = WinRoute.After(level);
        ShowAdIfDue("BeforeWin", () => PauseBefore(route.MaxPause, () => Continue(route.PopUpName)));
    }

    /// <summary>Offers to continue the lost level if the game mode allows it.</summary>
    public void OnFailedLevel() => ShowAdIfDue("BeforeLose", () =>
    {
        if (Gameplay.I.Mode.HasSecondChance) StateManager.I.LoadPopup(StateTimeUp.Id);
        else GiveUp();
        // A click meant for the next tile would pay to continue.
        StateManager.I.BlockInputBriefly();
    });

    public void GiveUp()
    {
        SecondChance.CountFailure();
        Gameplay.I.GiveUp();
        StateManager.I.LoadPopup(StateFail.Id);
    }

    /// <summary>Opens the next screen after a win. Skips the star multiplier if no stars were collected or the game has no videos.</summary>
    public void Continue(string? popUpName)
    {
        var canMultiplyStars = Gameplay.I.Mode.StarCount is > 0 && RewardedVideo.IsSupported;
        if (popUpName is null || (popUpName == StateStarMultiple.Id && !canMultiplyStars)) DecideWhereToGo();
        else StateManager.I.LoadPopup(popUpName);
    }

    /// <summary>Shows newly unlocked tiles if there are any, otherwise the summary of the level.</summary>
    public void DecideWhereToGo() => StateManager.I.LoadPopup(
        Gameplay.I.IsMainMode && NewPackController.LevelsForNewTiles > 0 ? StateNewPackProgress.Id : StateClear.Id);

    public void PlayNext()
    {
        StateManager.I.ExitPopUpAll();
        Gameplay.I.PlayGame("play_next", 0);
    }

    public void Restart(string startPlacement, string endPlacement)
    {
        StateManager.I.ExitPopUpAll();
        Gameplay.I.RestartGame(startPlacement, endPlacement);
    }

    public void GoHome()
    {
        StateManager.I.ExitPopUpAll();
        Gameplay.I.OnBackToHome();
    }

    /// <summary>Keeps the board visible for a number of seconds. After <see cref="MinPause"/>, a press ends the pause.</summary>
    static void PauseBefore(float seconds, Action onContinue)
    {
        StateManager.I.Scope.Run(Steps());

        IEnumerator<Wait> Steps()
        {
            using (StateManager.I.EnableShield())
            {
                var game = Game.Current;
                var deadline = game.Clock.Real + seconds;
                yield return Wait.RealSeconds(MinPause);
                yield return Wait.Until(() => game.Clock.Real >= deadline || game.Pointers.WasPressed);
            }
            onContinue();
        }
    }

    static void ShowAdIfDue(string placement, Action onContinue)
    {
        if (FirebaseRemoteConfigMgr.InterEndLevel) InterstitialGate.ShowIfDue(placement, onContinue, canBeFirst: false);
        else onContinue();
    }
}
