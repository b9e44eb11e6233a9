using System.Diagnostics;
using Raylib_cs;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>Measures the time until the game's first picture, and until the home screen responds.</summary>
static class StartBench
{
    const int Rounds = 5;
    /// <summary>Minimum duration of the game's splash screen, which is subtracted from the result.</summary>
    const double SplashSeconds = 3.1;

    public static IEnumerable<Metric> Run()
    {
        List<double> ratios = [];
        for (var round = 0; round < Rounds; round++) ratios.Add(MeasureTime("first-picture") / MeasureTime("bare-window"));
        yield return Metric.AtMost("start: time to the first picture / to an empty window", ratios.Order().ElementAt(Rounds / 2), 2);
        var secondsToResponse = Enumerable.Range(0, Rounds).Min(_ => MeasureTime("first-answer")) / 1000 - SplashSeconds;
        yield return Metric.AtMost("start: seconds until home responds, without the splash", secondsToResponse, 0.5);
    }

    /// <summary>Starts the game, and ends it after the first frame that shows something.</summary>
    public static int ShowFirstPicture(string[] args)
    {
        using var folder = new TemporaryFolder();
        // Do not wait after a frame: only the time until it is visible counts.
        using var window = new Window("Trillium") { IsFrameRateLimited = false };
        using var mixer = new Mixer(new RaylibSpeaker());
        var loop = Program.CreateLoop(new StartOptions { DataFolder = folder.Path }, window, mixer);
        do loop.Step(window.SecondsSinceFrameStart);
        while (!window.HasTextures);
        Console.WriteLine("shown");
        // Finish saving before the folder is deleted.
        Game.Current.RaisePaused(true);
        return 0;
    }

    /// <summary>Ends the game as soon as the button for the next level responds.</summary>
    public static int WaitForFirstResponse(string[] args)
    {
        using var session = new WindowedGame(levelIndex: 30);
        session.PlayUntil(() => StateManager.I is { CurrentStateName: "Home", IsBusy: false } && StateHome.I.PlayButton is var button
            && Game.Current.Pointers.HitTest(button.CanvasArea.Center) == button);
        Console.WriteLine("shown");
        return 0;
    }

    public static int ShowEmptyWindow(string[] args)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.InitWindow(540, 960, "Bare");
        Raylib.BeginDrawing();
        Raylib.ClearBackground(Raylib_cs.Color.DarkGreen);
        Raylib.EndDrawing();
        Console.WriteLine("shown");
        Raylib.CloseWindow();
        return 0;
    }

    /// <summary>Returns the milliseconds from the start of a process until it writes "shown".</summary>
    static double MeasureTime(string task)
    {
        var watch = Stopwatch.StartNew();
        using var process = BenchProcess.Start(task);
        var line = process.StandardOutput.ReadLine();
        var elapsed = watch.Elapsed.TotalMilliseconds;
        process.WaitForExit();
        return line == "shown" ? elapsed : throw new InvalidOperationException($"{task} failed");
    }
}
