using System.Diagnostics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>What the game takes from the processor while nobody plays it.</summary>
static class RestBench
{
    const int Level = 30;
    const int Spans = 8, Frames = 75;
    const double Seconds = 2.5, ComesToRest = 12;

    /// <summary>Screens, where they are, and what part of a core they may take at most.</summary>
    static readonly (string Screen, string Place, double Most)[] screens =
    [
        ("home", "at home", 25),
        ("winter", "at home in winter", 25),
        ("level", "in a level", 25),
        ("pause", "in a paused level", 10),
        ("won", "on the card of a won level", 25),
        ("still", "where nothing moves", 0.5),
    ];

    public static IEnumerable<Measure> Run()
    {
        var longest = 0.0;
        foreach (var (screen, place, most) in screens)
        {
            var figures = Child.Run("rest", screen);
            longest = Math.Max(longest, figures[1]);
            yield return Measure.AtMost($"rest: % of a core {place}", figures[0], most);
        }
        yield return Measure.AtMost("rest: ms of the main thread for a frame", longest, 0.5);
    }

    /// <summary>Measures one screen.</summary>
    public static int Show(string[] words)
    {
        if (words[0] == "still")
        {
            using var window = new Window("Trillium");
            return Tell(new WindowLoop(IdleBench.Still(), window));
        }
        using var session = new Session(Level, words[0] == "winter" ? new(2026, 12, 24) : null);
        if (words[0] is "level" or "pause" or "won") session.EnterLevel();
        else session.GoHome();
        if (words[0] == "pause") StateManager.I.LoadPopup(Gameplay.PausePopUp);
        if (words[0] == "won")
        {
            StateManager.I.LoadPopup(StateClear.Id);
            // Until the rays rest and the last petal lies on the ground.
            session.Play(ComesToRest);
        }
        return Tell(session.Loop);
    }

    static int Tell(WindowLoop loop) => Child.Tell(ShareOfCore(loop), MainThreadOfFrame(loop));

    /// <summary>In the quietest of some spans: the runtime compiles for a while, and other programs weigh on this one.</summary>
    static double ShareOfCore(WindowLoop loop) => Enumerable.Range(0, Spans).Min(_ =>
    {
        var (watch, before) = (Stopwatch.StartNew(), ProcessorTime.OfProcess);
        while (watch.Elapsed.TotalSeconds < Seconds) loop.Beat();
        return (ProcessorTime.OfProcess - before) / watch.Elapsed * 100;
    });

    /// <summary>Milliseconds for which it works on one of the frames at rest.</summary>
    static double MainThreadOfFrame(WindowLoop loop) => Enumerable.Range(0, Spans).Min(_ =>
    {
        var before = ProcessorTime.OfThread;
        for (var frame = 0; frame < Frames; frame++) loop.Step(1 / 30.0);
        return (ProcessorTime.OfThread - before).TotalMilliseconds / Frames;
    });
}
