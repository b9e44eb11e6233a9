using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>The road from level to level: what a win or a loss is followed by, and the ways on from there.</summary>
public sealed class LevelRoad
{
    const float ShortestLook = 0.5f;

    public static LevelRoad I => Game.Current.Get(() => new LevelRoad());

    /// <summary>A level is won, and all that it brings is booked; the screens that follow only show it.</summary>
    public void OnWinLevel(int level)
    {
        var route = WinRoute.After(level);
        AtEndOfLevel("BeforeWin", () => Look(route.Delay, () => GoOn(route.PopUp)));
    }

    /// <summary>The level is lost, unless the player pays to go on.</summary>
    public void OnFailedLevel() => AtEndOfLevel("BeforeLose", () =>
    {
        if (Gameplay.I.Mode.HasSecondChance) StateManager.I.LoadPopup(StateTimeUp.Id);
        else GiveUp();
    });

    public void GiveUp()
    {
        SecondChance.CountFailure();
        Gameplay.I.GiveUp();
        StateManager.I.LoadPopup(StateFail.Id);
    }

    /// <summary>To the next screen after a win. Where no stars were collected, none are multiplied.</summary>
    public void GoOn(string? popUp)
    {
        if (popUp is null || (popUp == StateStarMultiple.Id && Gameplay.I.Mode.StarCount is not > 0)) DecideWhereToGo();
        else StateManager.I.LoadPopup(popUp);
    }

    /// <summary>To new tiles that the player has not seen yet, else to the end of the road.</summary>
    public void DecideWhereToGo() => StateManager.I.LoadPopup(
        Gameplay.I.IsOnRoad && NewPackController.LevelsOfNewTiles > 0 ? StateNewPackProgress.Id : StateClear.Id);

    public void PlayNext()
    {
        StateManager.I.ExitPopUpAll();
        Gameplay.I.PlayGame("play_next", 0);
    }

    /// <summary>Begins the same level anew.</summary>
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

    /// <summary>Lets the player look at what happened; a press goes on, once all has been seen.</summary>
    static void Look(float seconds, Action next)
    {
        StateManager.I.Scope.Run(Steps());

        IEnumerator<Wait> Steps()
        {
            using (StateManager.I.EnableShield())
            {
                var game = Game.Current;
                var end = game.Clock.Real + seconds;
                yield return Wait.RealSeconds(ShortestLook);
                yield return Wait.Until(() => game.Clock.Real >= end || game.Pointers.WasPressed);
            }
            next();
        }
    }

    static void AtEndOfLevel(string placement, Action next)
    {
        if (FirebaseRemoteConfigMgr.InterEndLevel) InterstitialGate.Then(placement, next, isNoted: false);
        else next();
    }
}
