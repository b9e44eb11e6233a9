using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Estimates how long frames take while a simulated player plays, if no other program uses the CPU.</summary>
static class PlayBench
{
    /// <summary>The first levels are not measured, because they include one-time work.</summary>
    const int WarmUpLevels = 6, LastLevel = 11;

    public static IEnumerable<Metric> Run()
    {
        using var window = new Window("Trillium") { IsFrameRateLimited = false };
        List<double> frameTimes = [];
        using var player = new SimulatedPlayer(window: window);
        player.PlayTo(WarmUpLevels);
        var (threadBefore, processBefore) = (TimeSpan.Zero, TimeSpan.Zero);
        player.Drawing += () => (threadBefore, processBefore) = (ProcessorTime.OfThread, ProcessorTime.OfProcess);
        player.Drawn += () =>
        {
            frameTimes.Add(ProcessorTime.Estimate(ProcessorTime.OfThread - threadBefore, ProcessorTime.OfProcess - processBefore).TotalMilliseconds);
        };
        player.PlayTo(LastLevel);
        yield return Metric.AtLeast("play: % of frames within 17 ms", 100.0 * frameTimes.Count(time => time <= 17) / frameTimes.Count, 99);
        yield return Metric.AtMost("play: ms of the longest frame", frameTimes.Max(), 50);
    }
}
