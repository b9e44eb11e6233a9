using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Starts a session without a window: in the level that the player has not finished, or on the home screen.</summary>
static class FirstScreen
{
    public static void Show()
    {
        GameData.EnterSession();
        // While the splash screen is open, the settings and the date arrive, and coins for an interrupted game on the table are returned.
        for (var frame = 0; frame < 5; frame++) Game.Current.Step(0);
        var isInLevel = GameData.StartsInLevel;
        StateManager.I.ShowFirst(isInLevel ? "Game" : "Home", callsOnEnter: true);
        if (isInLevel) Gameplay.I.PlayGame("play_home", 0);
    }
}
