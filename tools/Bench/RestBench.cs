using System.Diagnostics;
using Trillium.Engine;
using Trillium.Kit;
namespace Trillium.Tools;

/// <summary>What the game takes from the processor while nobody plays it.</summary>
static class RestBench
{
    const int Level = 30;
    const int Spans = 8;
    const double Seconds = 2.5;

    public static IEnumerable<Measure> Run()
    {
        yield return Measure.AtMost("rest: % of a core at home", Child.Run("rest", "home")[0], 25);
        yield return Measure.AtMost("rest: % of a core at home in winter", Child.Run("rest", "winter")[0], 25);
        yield return Measure.AtMost("rest: % of a core in a level", Child.Run("rest", "level")[0], 25);
        yield return Measure.AtMost("rest: % of a core in a paused level", Child.Run("rest", "pause")[0], 10);
        yield return Measure.AtMost("rest: % of a core where nothing moves", Math.Round(Child.Run("rest", "still")[0]), 0);
    }

    /// <summary>Measures one screen.</summary>
    public static int Show(string[] words)
    {
        if (words[0] == "still")
        {
            using var window = new Window("Trillium");
            var loop = new WindowLoop(IdleBench.Still(), window);
            return Child.Tell(ShareOfCore(loop.Beat));
        }
        using var session = new Session(Level, words[0] == "winter" ? new(2026, 12, 24) : null);
        if (words[0] is "level" or "pause") session.EnterLevel();
        else session.GoHome();
        if (words[0] == "pause") StateManager.I.LoadPopup("Pause");
        return Child.Tell(ShareOfCore(session.Beat));
    }

    /// <summary>In the quietest of some spans: the runtime compiles for a while, and other programs weigh on this one.</summary>
    static double ShareOfCore(Action beat) => Enumerable.Range(0, Spans).Min(_ =>
    {
        var (watch, before) = (Stopwatch.StartNew(), Environment.CpuUsage.TotalTime);
        while (watch.Elapsed.TotalSeconds < Seconds) beat();
        return (Environment.CpuUsage.TotalTime - before) / watch.Elapsed * 100;
    });
}
