using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>The complete game without a window, for a new player. Its data are deleted afterwards.</summary>
sealed class FreshGame : IDisposable
{
    readonly TemporaryFolder folder = new();

    /// <param name="day">The current date; by default a day without a season.</param>
    /// <param name="isDeveloper">Whether the developer options are available.</param>
    public FreshGame(int seed = 1, DateTime? day = null, bool isDeveloper = false)
    {
        var clock = new ManualClock();
        if (day is { } date) clock.Date = date.Date + clock.Date.TimeOfDay;
        Game = new() { Random = new(seed), Time = clock };
        Hand = new(Game);
        Program.RegisterAll(Game, new StartOptions { DataFolder = folder.Path, IsDeveloper = isDeveloper });
    }

    /// <summary>Uses the date and the options of a gallery entry.</summary>
    public FreshGame(Gallery.Entry moment, DateTime? day = null) : this(day: day ?? moment.Day, isDeveloper: moment.IsDeveloper) { }

    public Game Game { get; }
    public InputSimulator Hand { get; }

    /// <summary>Records the sound during the steps and for some seconds after them. Left and right samples alternate.</summary>
    public float[] Listen(IEnumerator<Wait> steps, float after)
    {
        var samples = new List<float>();
        var frame = new float[(int)(Mixer.Rate * InputSimulator.Frame) * 2];
        var routine = Game.Scope.Run(steps);
        for (var left = after; left > 0; left -= routine.IsRunning ? 0 : InputSimulator.Frame)
        {
            Game.Step(InputSimulator.Frame);
            Sounds.I.Mixer.Mix(frame);
            samples.AddRange(frame);
        }
        return [.. samples];
    }

    public void Dispose()
    {
        // Finish saving before the folder is deleted.
        Game.Pause(true);
        folder.Dispose();
    }
}
