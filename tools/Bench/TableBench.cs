using System.Diagnostics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>What pieces in space take of the machine: while all of them rest, while one moves, and while 150 fall.</summary>
static class TableBench
{
    const int Level = 30, Spans = 6, Taken = 6;
    const double Seconds = 2.5;

    public static IEnumerable<Measure> Run()
    {
        var figures = Child.Run("table");
        yield return Measure.AtMost("table: % of a core at rest, the clock ticks", figures[0], 4);
        yield return Measure.AtMost("table: % of a core while one piece moves", figures[1], 25);
        yield return Measure.AtLeast("table: frames a second while 150 pieces fall", figures[2], 30);
        yield return Measure.AtMost("table: MB with 150 pieces", figures[3], 300);
    }

    public static int Show(string[] words)
    {
        using var session = new Session(Level);
        session.GoHome();
        var table = Gameplay.I.Add(new FixedTable(new() { Triples = 50 }));
        StateHome.I.Play(table);
        session.PlayUntil(() => table.Level is not null && !StateManager.I.IsBusy);
        var falling = FramesASecond(session, () => table.Level!.IsBusy);
        session.PlayUntil(() => table.Level is { IsBusy: false, Table.IsMoving: false });
        session.Play(4);

        var rest = Enumerable.Range(0, Spans).Min(_ => ShareOfCore(session, Seconds));
        var moving = Enumerable.Range(0, Taken).Select(_ =>
        {
            // The last pieces are taken back, so that the holder never fills.
            table.Level!.Tap(table.Level.Pieces.First(piece => !piece.IsCovered));
            return ShareOfCore(session, 1.5);
        }).Order().ElementAt(Taken / 2);
        return Child.Tell(rest, moving, falling, Environment.WorkingSet >> 20);
    }

    static double ShareOfCore(Session session, double seconds)
    {
        var (watch, before) = (Stopwatch.StartNew(), ProcessorTime.OfProcess);
        session.Play(seconds);
        return (ProcessorTime.OfProcess - before) / watch.Elapsed * 100;
    }

    /// <summary>As many as there would be on a machine that does nothing else; what other threads do meanwhile is shared by all cores.</summary>
    static double FramesASecond(Session session, Func<bool> isGoingOn)
    {
        var (frames, main, all) = (0, ProcessorTime.OfThread, ProcessorTime.OfProcess);
        while (isGoingOn())
        {
            session.Loop.Step(Hand.Frame);
            frames++;
        }
        (main, all) = (ProcessorTime.OfThread - main, ProcessorTime.OfProcess - all);
        return frames / (main + (all - main) / Environment.ProcessorCount).TotalSeconds;
    }
}
