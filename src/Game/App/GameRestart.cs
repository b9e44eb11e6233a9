using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Replaces the running <see cref="Game"/> by a new one, because the old nodes may still hold deleted or replaced values.</summary>
/// <param name="build">Builds the new game, which begins with a <see cref="RestartTransition"/>.</param>
public sealed class GameRestart(Func<Game> build)
{
    bool isStarted;

    /// <summary>Raised in the new game.</summary>
    public event Action? Restarted;

    /// <summary>Restarts the game. Does nothing if no <see cref="GameRestart"/> is registered, as in most tests.</summary>
    internal static void Start()
    {
        if (Game.Current.Find<GameRestart>() is { isStarted: false } restart) restart.CloseAndRebuild(Game.Current);
    }

    void CloseAndRebuild(Game game)
    {
        isStarted = true;
        Storage.I.Close();
        StateManager.I.EnableShield();
        game.Persistent.Add(new PetalTransition { Layer = Layers.Transition }).Play(() => game.ReplaceWith(() =>
        {
            var next = build();
            Restarted?.Invoke();
            return next;
        }));
    }
}
