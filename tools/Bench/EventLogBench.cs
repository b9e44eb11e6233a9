using System.Diagnostics;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>What it costs a frame that something is noted in it.</summary>
static class NotesBench
{
    const int Notes = 1000;

    public static IEnumerable<Measure> Run()
    {
        using var fresh = new FreshGame();
        var log = fresh.Game.Get<IAnalytics>();
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < Notes; i++) log.Log("level_start", ("level", "7"), ("param_coin", 1000), ("play_mode", "general"), ("share", 0.5f));
        yield return Measure.AtMost("notes: an event, in ms of the main thread", watch.Elapsed.TotalMilliseconds / Notes, 0.1);
    }
}
