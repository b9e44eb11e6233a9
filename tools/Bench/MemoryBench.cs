using Raylib_cs;

namespace Trillium.Tools;

/// <summary>Measures the memory of the game, also after its window was resized many times.</summary>
static class MemoryBench
{
    const int Level = 30;
    const int Changes = 120;
    /// <summary>Seconds until unused memory has been released.</summary>
    const double ReleaseTime = 12;

    public static IEnumerable<Measure> Run()
    {
        var figures = BenchProcess.Run("memory");
        yield return Measure.AtMost("memory: MB in a level", figures[0], 250);
        yield return Measure.AtMost("memory: MB while its size changes", figures[1], 2.5 * figures[0]);
        yield return Measure.AtMost($"memory: MB after {Changes} changes of size", figures[2], Math.Max(250, figures[0] * 1.1));
    }

    public static int RunTask(string[] args)
    {
        using var session = new WindowedGame(Level);
        session.EnterLevel();
        session.Play(ReleaseTime);
        long before = Environment.WorkingSet >> 20, most = 0;
        for (var i = 1; i <= Changes; i++)
        {
            var height = i == Changes ? 960 : 700 + i * 37 % 300;
            Raylib.SetWindowSize(height * 9 / 16, height);
            session.Play(0.5);
            most = Math.Max(most, Environment.WorkingSet >> 20);
        }
        session.Play(ReleaseTime);
        return BenchProcess.Report(before, most, Environment.WorkingSet >> 20);
    }
}
