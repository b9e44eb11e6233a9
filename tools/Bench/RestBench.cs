using System.Diagnostics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>Measures the CPU usage of the game while nobody plays.</summary>
static class RestBench
{
    const int Level = 30;
    const int Measurements = 8, Frames = 75;
    const double Seconds = 2.5, AnimationTime = 12;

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

    public static IEnumerable<Measure> Run()
    {
        var longest = 0.0;
        foreach (var (screen, description, maxPercent) in screens)
        {
            var figures = BenchProcess.Run("rest", screen);
            longest = Math.Max(longest, figures[1]);
            yield return Measure.AtMost($"rest: % of a core {description}", figures[0], maxPercent);
        }
        yield return Measure.AtMost("rest: ms of the main thread for a frame", longest, 0.5);
    }

    /// <summary>Measures one screen.</summary>
    public static int RunTask(string[] args)
    {
        if (args[0] == "still")
        {
            using var window = new Window("Trillium");
            return Report(new WindowLoop(IdleBench.CreateStillScreen(), window));
        }
        using var session = new WindowedGame(Level, args[0] == "winter" ? new(2026, 12, 24) : null);
        if (args[0] is "level" or "pause" or "won") session.EnterLevel();
        else session.GoHome();
        if (args[0] == "pause") StateManager.I.LoadPopup(Gameplay.PausePopUp);
        if (args[0] == "won")
        {
            StateManager.I.LoadPopup(StateClear.Id);
            // Wait until all animations have ended.
            session.Play(AnimationTime);
        }
        return Report(session.Loop);
    }

    static int Report(WindowLoop loop) => BenchProcess.Report(MeasureCpuPercent(loop), MeasureFrameTime(loop));

    /// <summary>Returns the lowest of several measurements, because JIT compilation and other processes interfere.</summary>
    static double MeasureCpuPercent(WindowLoop loop) => Enumerable.Range(0, Measurements).Min(_ =>
    {
        var (watch, before) = (Stopwatch.StartNew(), ProcessorTime.OfProcess);
        while (watch.Elapsed.TotalSeconds < Seconds) loop.RunFrameIfDue();
        return (ProcessorTime.OfProcess - before) / watch.Elapsed * 100;
    });

    /// <summary>Returns the main thread's milliseconds for a frame.</summary>
    static double MeasureFrameTime(WindowLoop loop) => Enumerable.Range(0, Measurements).Min(_ =>
    {
        var before = ProcessorTime.OfThread;
        for (var frame = 0; frame < Frames; frame++) loop.Step(1 / 30.0);
        return (ProcessorTime.OfThread - before).TotalMilliseconds / Frames;
    });
}
