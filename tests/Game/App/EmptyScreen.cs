using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

/// <summary>A screen without any content.</summary>
sealed class EmptyScreen : GameState
{
    /// <summary>A popup without any content.</summary>
    public sealed class EmptyPopUp : PopUp;

    /// <summary>Registers an empty screen and an empty popup for each name.</summary>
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
