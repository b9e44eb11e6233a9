using System.Diagnostics;
using Raylib_cs;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>How long the game takes to its first picture, against a bare window of the graphics library in the same runtime.</summary>
static class StartBench
{
    const int Rounds = 5;

    public static IEnumerable<Measure> Run()
    {
        List<double> ratios = [];
        for (var round = 0; round < Rounds; round++) ratios.Add(Time("first-picture") / Time("bare-window"));
        yield return Measure.AtMost("start: first picture against a bare window", ratios.Order().ElementAt(Rounds / 2), 2);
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
    static double Time(string verb)
    {
        var watch = Stopwatch.StartNew();
        using var process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, verb) { RedirectStandardOutput = true })!;
        var line = process.StandardOutput.ReadLine();
        var passed = watch.Elapsed.TotalMilliseconds;
        process.WaitForExit();
        return line == "shown" ? passed : throw new InvalidOperationException($"{verb} failed");
    }
}
