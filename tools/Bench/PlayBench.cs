using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>How long frames would take on a machine that does nothing else, while somebody plays, with all that opens between the levels.</summary>
static class PlayBench
{
    /// <summary>In the first levels the compiler is at work, and the sounds are worked out.</summary>
    const int FirstLevels = 6, Levels = 11;

    public static IEnumerable<Measure> Run()
    {
        using var window = new Window("Trillium") { KeepsPace = false };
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
