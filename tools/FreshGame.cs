using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>The whole game without a window, as somebody finds it who has never played. Nothing of it remains.</summary>
sealed class FreshGame : IDisposable
{
    readonly TemporaryFolder folder = new();

    /// <param name="day">Today; a day without a season unless told.</param>
    /// <param name="isDeveloper">Whether it was started for those who test it.</param>
    public FreshGame(int seed = 1, DateTime? day = null, bool isDeveloper = false)
    {
        var clock = new HandClock();
        if (day is { } date) clock.Date = date.Date + clock.Date.TimeOfDay;
        Game = new() { Random = new(seed), Time = clock };
        Hand = new(Game);
        Program.RegisterAll(Game, new StartOptions { DataFolder = folder.Path, IsDeveloper = isDeveloper });
    }

    /// <summary>On the day and for the player that a situation of the gallery asks for.</summary>
    public FreshGame(Gallery.Moment moment, DateTime? day = null) : this(day: day ?? moment.Day, isDeveloper: moment.IsDeveloper) { }

    public Game Game { get; }
    public Hand Hand { get; }

    /// <summary>What is heard while the steps are gone and for so many seconds after them; left and right alternate.</summary>
    public float[] Listen(IEnumerator<Wait> steps, float after)
    {
        var samples = new List<float>();
        var frame = new float[(int)(Mixer.Rate * Hand.Frame) * 2];
        var way = Game.Scope.Run(steps);
        for (var left = after; left > 0; left -= way.IsRunning ? 0 : Hand.Frame)
        {
            Game.Step(Hand.Frame);
            Sounds.I.Mixer.Mix(frame);
            samples.AddRange(frame);
        }
        return [.. samples];
    }

    public void Dispose()
    {
        // Saves what is still to be saved, which would else be written into a folder that is gone.
        Game.Pause(true);
        folder.Dispose();
    }
}
