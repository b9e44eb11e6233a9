using Raylib_cs;

namespace Trillium.Tools;

/// <summary>Measures the memory that the game uses in a level, while its window is being resized, and afterwards.</summary>
static class MemoryBench
{
    const int LevelIndex = 30;
    const int SizeChanges = 120;
    /// <summary>Enough time for the game to release unused memory.</summary>
    const double ReleaseSeconds = 12;

    public static IEnumerable<Metric> Run()
    {
        var figures = BenchProcess.Run("memory");
        yield return Metric.AtMost("memory: MB in a level", figures[0], 250);
        yield return Metric.AtMost("memory: MB while its size changes", figures[1], 2.5 * figures[0]);
        yield return Metric.AtMost($"memory: MB after {SizeChanges} changes of size", figures[2], Math.Max(250, figures[0] * 1.1));
    }

    public static int RunTask(string[] args)
    {
        using var session = new WindowedGame(LevelIndex);
        session.EnterLevel();
        session.Play(ReleaseSeconds);
        long memoryBefore = Environment.WorkingSet >> 20, maxMemory = 0;
        for (var i = 1; i <= SizeChanges; i++)
        {
            var height = i == SizeChanges ? 960 : 700 + i * 37 % 300;
            Raylib.SetWindowSize(height * 9 / 16, height);
            session.Play(0.5);
            maxMemory = Math.Max(maxMemory, Environment.WorkingSet >> 20);
        }
        session.Play(ReleaseSeconds);
        return BenchProcess.Report(memoryBefore, maxMemory, Environment.WorkingSet >> 20);
    }
}
