using Trillium.App;
using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>A screen, or a popup, that does nothing by itself.</summary>
sealed class EmptyScreen : GameState
{
    /// <summary>Gives the player such screens under these names.</summary>
    public static StateManager Register(Game game, params ReadOnlySpan<string> names)
    {
        var screens = game.Lasting.Add(new StateManager());
        foreach (var name in names) screens.Add(name, () => new EmptyScreen());
        return screens;
    }
}
