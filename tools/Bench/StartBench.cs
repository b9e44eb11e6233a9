using System.Diagnostics;
using Raylib_cs;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>How long the game takes to its first picture, against a bare window of the graphics library in the same runtime.</summary>
static class StartBench
{
    const int Rounds = 5;
    /// <summary>Seconds for which the splash stays in any case.</summary>
    const double SplashWaits = 3.1;

    public static IEnumerable<Measure> Run()
    {
        List<double> ratios = [];
        for (var round = 0; round < Rounds; round++) ratios.Add(Time("first-picture") / Time("bare-window"));
        yield return Measure.AtMost("start: first picture against a bare window", ratios.Order().ElementAt(Rounds / 2), 2);
        var answers = Enumerable.Range(0, Rounds).Min(_ => Time("first-answer")) / 1000 - SplashWaits;
        yield return Measure.AtMost("start: seconds to a home that answers, less the splash's waits", answers, 0.5);
    }

    /// <summary>Opens the game like the player does and leaves after the first frame that shows something of it.</summary>
    public static int FirstPicture(string[] words)
    {
        using var folder = new TemporaryFolder();
        // The rest that follows a frame comes after it was seen.
        using var window = new Window("Trillium") { KeepsPace = false };
        using var mixer = new Mixer(new RaylibSpeaker());
        var stage = Program.Open(new StartOptions { DataFolder = folder.Path }, window, mixer);
        do stage.Step(window.FrameSeconds);
        while (!window.HasArt);
        Console.WriteLine("shown");
        // What is still being saved would else be written into a folder that is gone.
        Game.Current.Pause(true);
        return 0;
    }

    /// <summary>Leaves as soon as a tap on the way into the next level would be heard.</summary>
    public static int FirstAnswer(string[] words)
    {
        using var session = new Session(level: 30);
        session.PlayUntil(() => StateManager.I is { CurrentStateName: "Home", IsBusy: false } && StateHome.I.PlayButton is var button
            && Game.Current.Pointers.At(button.CanvasArea.Center) == button);
        Console.WriteLine("shown");
        return 0;
    }

    public static int BareWindow(string[] words)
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

    /// <summary>From the start of the process to the moment at which it tells that its picture is shown.</summary>
    static double Time(string task)
    {
        var watch = Stopwatch.StartNew();
        using var process = Child.Start(task);
        var line = process.StandardOutput.ReadLine();
        var passed = watch.Elapsed.TotalMilliseconds;
        process.WaitForExit();
        return line == "shown" ? passed : throw new InvalidOperationException($"{task} failed");
    }
}
