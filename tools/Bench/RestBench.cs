using System.Diagnostics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>Measures the CPU usage of the game while nobody plays.</summary>
static class RestBench
{
    const int LevelIndex = 30;
    const int MeasurementCount = 8, FramesPerMeasurement = 75;
    const double SecondsPerMeasurement = 2.5, AnimationSeconds = 12, MaxFrameMilliseconds = 0.5;

    /// <summary>Screens, their descriptions, and the maximum percentage of a core that they may use.</summary>
    static readonly (string Screen, string Description, double MaxPercent)[] screens =
    [
        ("home", "at home", 25),
        ("winter", "at home in winter", 25),
        ("level", "in a level", 25),
        ("pause", "in a paused level", 10),
        ("won", "on the card of a won level", 25),
        ("still", "where nothing moves", 0.5),
    ];

    public static IEnumerable<Metric> Run()
    {
        var maxFrameTime = 0.0;
        foreach (var (screen, description, maxPercent) in screens)
        {
            var figures = Metric.RepeatUntil(figures => figures[0] <= maxPercent && figures[1] <= MaxFrameMilliseconds,
                () => BenchProcess.Run("rest", screen));
            maxFrameTime = Math.Max(maxFrameTime, figures[1]);
            yield return Metric.AtMost($"rest: % of a core {description}", figures[0], maxPercent);
        }
        yield return Metric.AtMost("rest: ms of the main thread for a frame", maxFrameTime, MaxFrameMilliseconds);
    }

    /// <summary>Measures one screen. Called in a process of its own.</summary>
    public static int RunTask(string[] args)
    {
        if (args[0] == "still")
        {
            using var window = new Window("Trillium");
            return Report(new WindowLoop(IdleBench.CreateStillScreen(), window), window);
        }
        using var session = new WindowedGame(LevelIndex, args[0] == "winter" ? new(2026, 12, 24) : null);
        if (args[0] is "level" or "pause" or "won") session.EnterLevel();
        else session.WaitForHome();
        if (args[0] == "pause") StateManager.I.LoadPopup(Gameplay.PausePopUp);
        if (args[0] == "won")
        {
            StateManager.I.LoadPopup(StateClear.Id);
            // Wait until the opening animations have ended.
            session.Play(AnimationSeconds);
        }
        return Report(session.Loop, session.Window);
    }

    static int Report(WindowLoop loop, Window window) => BenchProcess.Report(MeasureCpuPercent(loop), MeasureFrameTime(loop, window));

    /// <summary>Returns the lowest of several measurements, because one-time work and other processes interfere.</summary>
    static double MeasureCpuPercent(WindowLoop loop) => Enumerable.Range(0, MeasurementCount).Min(_ =>
    {
        var (watch, before) = (Stopwatch.StartNew(), ProcessorTime.OfProcess);
        while (watch.Elapsed.TotalSeconds < SecondsPerMeasurement) loop.RunFrameIfDue();
        return (ProcessorTime.OfProcess - before) / watch.Elapsed * 100;
    });

    /// <summary>Returns the main thread's CPU time for a frame, in milliseconds.</summary>
    static double MeasureFrameTime(WindowLoop loop, Window window)
    {
        // Do not sleep between the frames: waking up can take as much CPU time as the frame.
        window.IsFrameRateLimited = false;
        return Enumerable.Range(0, MeasurementCount).Min(_ =>
        {
            var before = ProcessorTime.OfThread;
            for (var frame = 0; frame < FramesPerMeasurement; frame++) loop.Step(1 / 30.0);
            return (ProcessorTime.OfThread - before).TotalMilliseconds / FramesPerMeasurement;
        });
    }
}
