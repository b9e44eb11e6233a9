using System.Diagnostics;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>Measures the main thread's time for logging an analytics event.</summary>
static class EventLogBench
{
    const int EventCount = 1000;

    public static IEnumerable<Metric> Run()
    {
        using var fresh = new FreshGame();
        var log = fresh.Game.Get<IAnalytics>();
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < EventCount; i++) log.Log("level_start", ("level", "7"), ("param_coin", 1000), ("play_mode", "general"), ("share", 0.5f));
        yield return Metric.AtMost("event log: ms of the main thread for an event", watch.Elapsed.TotalMilliseconds / EventCount, 0.1);
    }
}
