using Trillium.App;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium;

/// <summary>Actions that the player can start the game with: as an argument of ./play, or in the context menu of the game's desktop icon.</summary>
static class Shortcuts
{
    /// <summary>Maximum time in seconds to wait for the dates of the Mission Pass.</summary>
    const float MaxWait = 10;

    static readonly Dictionary<string, (string Label, Action Open)> actions = new(StringComparer.OrdinalIgnoreCase)
    {
        ["report"] = ("\U0001F41E Get help", HelpShiftManager.ShowFAQs),
        ["pass"] = ("\U0001F338 Mission Pass", () => Game.Current.Scope.Run(OpenPass(), "pass")),
    };

    /// <summary>The argument and the menu text of each action.</summary>
    public static IEnumerable<(string Argument, string Label)> Labels => actions.Select(each => (each.Key, each.Value.Label));

    public static bool IsKnown(string argument) => actions.ContainsKey(argument);

    /// <summary>Executes the action with this name, if there is one.</summary>
    public static void Open(string argument) => actions.GetValueOrDefault(argument).Open?.Invoke();

    /// <summary>Opens the Mission Pass as soon as its dates are known and the home screen shows no other popup. Does nothing if it is open by then,
    /// for example after a second click on the icon.</summary>
    static IEnumerator<Wait> OpenPass()
    {
        // The game may restart first: it does so to show changes of another device, for example once the help is closed.
        var restart = Game.Current.Find<GameRestart>();
        restart?.Restarted += OpenAgain;
        var deadline = Game.Current.Clock.Real + MaxWait;
        yield return Wait.Until(() => IsOpen()
            || (HomePopupSequence.CanOpenPopUp() && (GetPass().Config is not null || Game.Current.Clock.Real > deadline)));
        restart?.Restarted -= OpenAgain;
        if (!IsOpen()) GetPass().OpenFromLink();

        static void OpenAgain() => Open("pass");
        static bool IsOpen() => StateManager.I.IsShowingPopUp("MissionPass");
        static MissionPassGameEvent GetPass() => Features.I.Get<MissionPassGameEvent>();
    }
}
