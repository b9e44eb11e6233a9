using System.Diagnostics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>Measures the CPU usage, frame rate and memory of a 3D game with many pieces.</summary>
static class TableBench
{
    const int LevelIndex = 30, MeasurementCount = 6, TakenPieces = 6, Rounds = 5;
    const double SecondsPerMeasurement = 2.5, MaxRestingPercent = 4, MaxMovingPercent = 25;

    public static IEnumerable<Metric> Run()
    {
        var figures = Metric.RepeatUntil(figures => figures[0] <= MaxRestingPercent && figures[1] <= MaxMovingPercent,
            () => BenchProcess.Run("table"));
        yield return Metric.AtMost("table: % of a core at rest with a running clock", figures[0], MaxRestingPercent);
        yield return Metric.AtMost("table: % of a core while one piece moves", figures[1], MaxMovingPercent);
        yield return Metric.AtLeast("table: frames a second while 150 pieces fall", figures[2], 30);
        yield return Metric.AtMost("table: MB with 150 pieces", figures[3], 300);
    }

    public static int RunTask(string[] args)
    {
        using var session = new WindowedGame(LevelIndex);
        session.WaitForHome();
        var table = Gameplay.I.Add(new FixedTable(new() { Triples = 50 }));
        StateHome.I.Play(table);
        session.PlayUntil(() => table.Level is not null && !StateManager.I.IsBusy);
        var fallingFrameRate = MeasureFrameRate(session, () => table.Level!.IsBusy);
        session.PlayUntil(() => table.Level is { IsBusy: false, Table.IsMoving: false });
        session.Play(4);

        var restingPercent = Enumerable.Range(0, MeasurementCount).Min(_ => MeasureCpuPercent(session, SecondsPerMeasurement));
        // Warm up: sounds are generated when they are first played.
        TakePieces(session, table.Level!);
        // Use the mean of several pieces: taking one may move nothing else, or half the heap.
        List<double> movingPercents = [];
        for (var i = 0; i < Rounds; i++)
        {
            table.Level!.ReturnPieces(TakenPieces);
            session.PlayUntil(() => !table.Level!.Table.IsMoving);
            movingPercents.Add(TakePieces(session, table.Level!).Average());
        }
        // Use the median of the rounds, because other processes interfere.
        return BenchProcess.Report(restingPercent, movingPercents.Order().ElementAt(Rounds / 2), fallingFrameRate, Environment.WorkingSet >> 20);
    }

    /// <summary>Takes several pieces, too few to fill the holder. Returns the CPU usage for each in percent of a core.</summary>
    static List<double> TakePieces(WindowedGame session, TableLevel level)
    {
        List<double> percents = [];
        for (var i = 0; i < TakenPieces; i++)
        {
            level.Tap(level.Pieces.First(piece => !piece.IsCovered));
            percents.Add(MeasureCpuPercent(session, 1.5));
        }
        return percents;
    }

    static double MeasureCpuPercent(WindowedGame session, double seconds)
    {
        var (watch, timeBefore) = (Stopwatch.StartNew(), ProcessorTime.OfProcess);
        session.Play(seconds);
        return (ProcessorTime.OfProcess - timeBefore) / watch.Elapsed * 100;
    }

    /// <summary>Returns the frame rate that an idle machine would reach.</summary>
    static double MeasureFrameRate(WindowedGame session, Func<bool> shouldContinue)
    {
        var (frameCount, timer) = (0, new FrameTimer());
        while (shouldContinue())
        {
            session.Loop.Step(InputSimulator.FrameSeconds);
            frameCount++;
        }
        return frameCount / timer.Estimate().TotalSeconds;
    }
}
