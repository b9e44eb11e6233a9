using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Measures the memory that is allocated in each frame while nothing happens.</summary>
static class IdleBench
{
    const int Level = 30;

    public static IEnumerable<Measure> Run()
    {
        using var window = new Window("Trillium");
        var loop = new WindowLoop(CreateStillScreen(), window);
        do loop.Step(InputSimulator.Frame);
        while (!window.IsArtReady);

        yield return Measure.AtMost("idle: bytes a frame, 500 still nodes", MeasureBytesPerFrame(loop), 0);
        yield return Measure.AtMost("idle: bytes a frame, a level at rest", MeasureLevel(window), 10);
    }

    /// <summary>Measures the complete game, including the animations around the board.</summary>
    static double MeasureLevel(Window window)
    {
        using var fresh = new FreshGame();
        GameData.SetLevel(Level);
        Gameplay.I.PlayGame("bench", 0);
        var loop = new WindowLoop(fresh.Game, window);
        do loop.Step(InputSimulator.Frame);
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
    static double MeasureBytesPerFrame(WindowLoop loop) => Enumerable.Range(0, 9).Select(_ => MeasureAllocatedBytes(200, loop)).Order().ElementAt(4);

    static double MeasureAllocatedBytes(int frames, WindowLoop loop)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < frames; i++) loop.Step(InputSimulator.Frame);
        return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)frames;
    }
}
