using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

sealed class EmptyScreen : GameState
{
    public sealed class EmptyPopUp : PopUp;

    /// <summary>Adds a state manager with an empty screen and an empty popup for each name.</summary>
    public static StateManager Register(Game game, params ReadOnlySpan<string> names)
    {
        var screens = game.Persistent.Add(new StateManager());
        foreach (var name in names)
        {
            screens.AddState(name, () => new EmptyScreen());
            screens.AddPopUp(name, () => new EmptyPopUp());
        }
        return screens;
    }
}
