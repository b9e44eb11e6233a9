using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Measures the frame times of an idle machine while a simulated player plays, including the popups between levels.</summary>
static class PlayBench
{
    /// <summary>The first levels are not measured, because they include JIT compilation and the generation of sounds.</summary>
    const int FirstLevels = 6, Levels = 11;

    public static IEnumerable<Measure> Run()
    {
        using var window = new Window("Trillium") { IsFrameRateLimited = false };
        List<double> frames = [];
        using var player = new SimulatedPlayer(window: window);
        player.PlayTo(FirstLevels);
        var (main, all) = (TimeSpan.Zero, TimeSpan.Zero);
        player.Drawing += () => (main, all) = (ProcessorTime.OfThread, ProcessorTime.OfProcess);
        player.Drawn += () =>
        {
            frames.Add(ProcessorTime.OfFrames(ProcessorTime.OfThread - main, ProcessorTime.OfProcess - all).TotalMilliseconds);
        };
        player.PlayTo(Levels);
        yield return Measure.AtLeast("play: % of frames within 17 ms", 100.0 * frames.Count(time => time <= 17) / frames.Count, 99);
        yield return Measure.AtMost("play: ms of the longest frame", frames.Max(), 50);
    }
}
