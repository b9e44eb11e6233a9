using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Measures how much memory each frame allocates while the player does nothing.</summary>
static class IdleBench
{
    const int LevelIndex = 30;

    public static IEnumerable<Metric> Run()
    {
        using var window = new Window("Trillium");
        var loop = new WindowLoop(CreateStillScreen(), window);
        do loop.Step(InputSimulator.FrameSeconds);
        while (!window.IsArtReady);

        yield return Metric.AtMost("idle: bytes a frame, 500 still nodes", MeasureBytesPerFrame(loop), 0);
        yield return Metric.AtMost("idle: bytes a frame, a level at rest", MeasureLevel(window), 10);
    }

    /// <summary>Returns the bytes that the complete game allocates per frame in a level at rest.</summary>
    static double MeasureLevel(Window window)
    {
        using var fresh = new FreshGame();
        GameData.SetLevel(LevelIndex);
        Gameplay.I.PlayGame("bench", 0);
        var loop = new WindowLoop(fresh.Game, window);
        do loop.Step(InputSimulator.FrameSeconds);
        while (GameController.I.Level is not { IsBusy: false } || !window.IsArtReady);
        return MeasureBytesPerFrame(loop);
    }

    /// <summary>Creates a screen full of pictures and texts that do not move.</summary>
    public static Game CreateStillScreen()
    {
        var game = new Game();
        var canvas = game.Root.Add(new Canvas());
        for (var i = 0; i < 480; i++)
            canvas.Add(new Image("tiles/00-garden/bee") { X = i % 20 * 50 - 500, Y = i / 20 * 60 + 100, Size = new(50, 50) });
        for (var i = 0; i < 20; i++) canvas.Add(new Label($"Label {i}") { Y = i * 80 + 100 });
        return game;
    }

    /// <summary>Returns the median of several rounds, because animations allocate memory when they run for the first time.</summary>
    static double MeasureBytesPerFrame(WindowLoop loop) => Enumerable.Range(0, 9).Select(_ => MeasureRound(200, loop)).Order().ElementAt(4);

    static double MeasureRound(int frameCount, WindowLoop loop)
    {
        var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < frameCount; i++) loop.Step(InputSimulator.FrameSeconds);
        return (GC.GetAllocatedBytesForCurrentThread() - bytesBefore) / (double)frameCount;
    }
}
