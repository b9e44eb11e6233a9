using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>The whole game without a window, as somebody finds it who has never played. Nothing of it remains.</summary>
sealed class FreshGame : IDisposable
{
    readonly TemporaryFolder folder = new();

    public FreshGame(int seed = 1)
    {
        Player = new() { Random = new(seed) };
        Hand = new(Player);
        Program.Furnish(Player, new StartOptions { DataFolder = folder.Path });
    }

    public Player Player { get; }
    public Hand Hand { get; }

    public void Dispose()
    {
        // Saves what is still to be saved, which would else be written into a folder that is gone.
        Player.Pause(true);
        folder.Dispose();
    }
}
