using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>The whole game without a window, as somebody finds it who has never played. Nothing of it remains.</summary>
sealed class FreshGame : IDisposable
{
    readonly TemporaryFolder folder = new();

    /// <param name="day">Today; a day without a season unless told.</param>
    public FreshGame(int seed = 1, DateTime? day = null)
    {
        var clock = new HandClock();
        if (day is { } date) clock.Date = date.Date + clock.Date.TimeOfDay;
        Game = new() { Random = new(seed), Time = clock };
        Hand = new(Game);
        Program.RegisterAll(Game, new StartOptions { DataFolder = folder.Path });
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
