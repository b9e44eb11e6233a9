using System.Diagnostics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>What pieces in space take of the machine: while all of them rest, while one moves, and while 150 fall.</summary>
static class TableBench
{
    const int Level = 30, Spans = 6, Taken = 6, Rounds = 5;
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
        // What is heard for the first time is worked out then, once.
        TakeSome(session, table.Level!);
        // One piece may leave all others at rest and the next bring half the heap down: only the mean of many tells anything.
        List<double> moving = [];
        for (var i = 0; i < Rounds; i++)
        {
            table.Level!.Return(Taken);
            session.PlayUntil(() => !table.Level!.Table.IsMoving);
            moving.AddRange(TakeSome(session, table.Level!));
        }
        return Child.Tell(rest, moving.Average(), falling, Environment.WorkingSet >> 20);
    }

    /// <summary>Takes one piece after the other, too few to fill the holder, and tells what each took of a core.</summary>
    static List<double> TakeSome(Session session, TableLevel level)
    {
        List<double> shares = [];
        for (var i = 0; i < Taken; i++)
        {
            level.Tap(level.Pieces.First(piece => !piece.IsCovered));
            shares.Add(ShareOfCore(session, 1.5));
        }
        return shares;
    }

    static double ShareOfCore(Session session, double seconds)
    {
        var (watch, before) = (Stopwatch.StartNew(), ProcessorTime.OfProcess);
        session.Play(seconds);
        return (ProcessorTime.OfProcess - before) / watch.Elapsed * 100;
    }

    /// <summary>As many as there would be on a machine that does nothing else.</summary>
    static double FramesASecond(Session session, Func<bool> isGoingOn)
    {
        var (frames, main, all) = (0, ProcessorTime.OfThread, ProcessorTime.OfProcess);
        while (isGoingOn())
        {
            session.Loop.Step(Hand.Frame);
            frames++;
        }
        return frames / ProcessorTime.OfFrames(ProcessorTime.OfThread - main, ProcessorTime.OfProcess - all).TotalSeconds;
    }
}
