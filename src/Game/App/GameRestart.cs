using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Replaces the running <see cref="Game"/> by a new one after stored values were deleted or replaced. No component has to handle that
/// change, and none can keep an old value.</summary>
/// <param name="build">Builds the new game, which begins with a <see cref="RestartTransition"/>.</param>
public sealed class GameRestart(Func<Game> build)
{
    bool isStarted;

    /// <summary>Does nothing if no restart is registered, as in most tests: then only the stored values change.</summary>
    internal static void Start()
    {
        if (Game.Current.Find<GameRestart>() is { isStarted: false } restart) restart.CloseAndRebuild(Game.Current);
    }

    void CloseAndRebuild(Game game)
    {
        isStarted = true;
        Storage.I.Close();
        StateManager.I.EnableShield();
        game.Persistent.Add(new PetalTransition { Layer = Layers.Transition }).Play(() => game.ReplaceWith(build));
    }
}
