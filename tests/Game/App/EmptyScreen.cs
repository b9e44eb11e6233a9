using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

/// <summary>A screen, or a popup, that does nothing by itself.</summary>
sealed class EmptyScreen : GameState
{
    /// <summary>The same as a popup.</summary>
    public sealed class EmptyPopUp : PopUp;

    /// <summary>Gives the player such screens under these names.</summary>
    public static StateManager Register(Game game, params ReadOnlySpan<string> names)
    {
        var screens = game.Lasting.Add(new StateManager());
        foreach (var name in names)
        {
            screens.AddState(name, () => new EmptyScreen());
            screens.AddPopUp(name, () => new EmptyPopUp());
        }
        return screens;
    }
}
