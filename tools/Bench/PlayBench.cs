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
        var timer = default(FrameTimer);
        player.Drawing += () => timer = new();
        player.Drawn += () => frameTimes.Add(timer.Estimate().TotalMilliseconds);
        player.PlayTo(LastLevel);
        yield return Metric.AtLeast("play: % of frames within 17 ms", 100.0 * frameTimes.Count(time => time <= 17) / frameTimes.Count, 99);
        yield return Metric.AtMost("play: ms of the longest frame", frameTimes.Max(), 50);
    }
}
