using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>The whole game without a window, as somebody finds it who has never played. Nothing of it remains.</summary>
sealed class FreshGame : IDisposable
{
    readonly TemporaryFolder folder = new();

    public FreshGame(int seed = 1)
    {
        Game = new() { Random = new(seed) };
        Hand = new(Game);
        Program.Register(Game, new StartOptions { DataFolder = folder.Path });
    }

    public Game Game { get; }
    public Hand Hand { get; }

    public void Dispose()
    {
        // Saves what is still to be saved, which would else be written into a folder that is gone.
        Game.Pause(true);
        folder.Dispose();
    }
}
