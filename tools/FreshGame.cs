using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>The complete game without a window, for a new player. Its data are deleted afterwards.</summary>
sealed class FreshGame : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly StartOptions options;
    readonly int seed;
    readonly List<Game> games = [];

    /// <param name="day">The current date; by default a day without a season.</param>
    /// <param name="isDeveloper">Whether the developer options are available.</param>
    public FreshGame(int seed = 1, DateTime? day = null, bool isDeveloper = false)
    {
        this.seed = seed;
        options = new() { DataFolder = folder.Path, IsDeveloper = isDeveloper };
        if (day is { } date) Clock.Date = date.Date + Clock.Date.TimeOfDay;
        Restart();
    }

    /// <summary>Uses the date and the options of a gallery entry.</summary>
    public FreshGame(Gallery.Entry entry, DateTime? day = null) : this(day: day ?? entry.Day, isDeveloper: entry.IsDeveloper) { }

    public ManualClock Clock { get; } = new();
    public SimulatedNetwork Network { get; } = new();
    public Game Game => games[^1];
    public InputSimulator Input { get; private set; } = null!;

    /// <summary>Starts the game again. It knows only what was saved, as after a crash. Pause the game before to close it properly.</summary>
    public void Restart()
    {
        games.LastOrDefault()?.Get<Storage>().WaitForWrite();
        games.Add(new() { Random = new(seed), Time = Clock });
        Input = new(Game);
        Program.RegisterAll(Game, options);
        Game.Register<INetwork>(Network);
    }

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
        // Finish saving before the folder is deleted. Crashed games may still write analytics events.
        games.ForEach(each => each.Pause(true));
        folder.Dispose();
    }
}
