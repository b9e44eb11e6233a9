using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>The complete game for a new player, without a window. Its data is temporary.</summary>
sealed partial class FreshGame : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly StartOptions options;
    readonly int seed;
    /// <summary>All games started so far. The last one is running.</summary>
    readonly List<Game> games = [];

    /// <param name="day">The current date; by default a day without seasonal art.</param>
    /// <param name="isDeveloper">Whether the developer options are available.</param>
    public FreshGame(int seed = 1, DateTime? day = null, bool isDeveloper = false)
    {
        this.seed = seed;
        options = new() { DataFolder = folder.Path, IsDeveloper = isDeveloper };
        if (day is { } date) Clock.UtcNow = date.Date + Clock.UtcNow.TimeOfDay;
        PrepareSettings(folder);
        Restart();
    }

    /// <summary>Uses the options of a gallery entry, and its date unless another one is given.</summary>
    public FreshGame(Gallery.Entry entry, DateTime? day = null) : this(day: day ?? entry.Date, isDeveloper: entry.IsInDeveloperMode) { }

    /// <summary>Lets tests override the shipped settings for the player in a new data folder.</summary>
    public static void PrepareSettings(TemporaryFolder dataFolder) => WriteSettings(dataFolder.GetPath("player"));

    static partial void WriteSettings(string playerFolder);

    public ManualClock Clock { get; } = new();
    public SimulatedNetwork Network { get; } = new();
    public Game Game => games[^1];
    public InputSimulator Input { get; private set; } = null!;

    /// <summary>Starts the game again with what was saved, as after a crash.</summary>
    public void Restart()
    {
        games.LastOrDefault()?.Get<Storage>().WaitForWrite();
        games.Add(new() { Random = new(seed), Time = Clock });
        Input = new(Game);
        Program.RegisterAll(Game, options);
        Game.Register<INetwork>(Network);
    }

    /// <summary>Returns the sound during and after the steps. Samples of the left and right channel alternate.</summary>
    public float[] RecordSound(IEnumerator<Wait> steps, float secondsAfter)
    {
        var samples = new List<float>();
        var frameSamples = new float[(int)(Mixer.Rate * InputSimulator.FrameSeconds) * 2];
        var routine = Game.Scope.Run(steps);
        for (var remaining = secondsAfter; remaining > 0; remaining -= routine.IsRunning ? 0 : InputSimulator.FrameSeconds)
        {
            Game.Step(InputSimulator.FrameSeconds);
            Sounds.I.Mixer.Mix(frameSamples);
            samples.AddRange(frameSamples);
        }
        return [.. samples];
    }

    public void Dispose()
    {
        // Let all games finish writing before the folder is deleted.
        games.ForEach(each => each.RaisePaused(true));
        folder.Dispose();
    }
}
