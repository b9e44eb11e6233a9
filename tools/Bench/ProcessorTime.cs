using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Trillium.Tools;

/// <summary>Measures CPU time, which depends less on other processes than elapsed time does. Converts it to the time that the reference machine would
/// take, so that the goals mean the same on slow and fast machines.</summary>
static class ProcessorTime
{
    /// <summary>The value of CLOCK_THREAD_CPUTIME_ID on Linux.</summary>
    const int ThreadCpuTimeClock = 3;
    const int SortedNumbers = 100_000;
    /// <summary>How long the reference machine, for which the goals were set, takes to sort these numbers.</summary>
    const double ReferenceMilliseconds = 5.8;

    /// <summary>The speed of this machine relative to the reference machine: 0.5 if it takes twice as long.</summary>
    public static double Speed { get; } = ReferenceMilliseconds / Enumerable.Range(0, 20).Min(_ => MeasureSorting());

    public static TimeSpan OfProcess => Speed * Environment.CpuUsage.TotalTime;

    /// <summary>CPU time of the calling thread; outside Linux, the elapsed time.</summary>
    public static TimeSpan OfThread => Speed * ReadThreadClock();

    static TimeSpan ReadThreadClock() =>
        OperatingSystem.IsLinux() && clock_gettime(ThreadCpuTimeClock, out var time) == 0
            ? TimeSpan.FromSeconds(time.Seconds) + TimeSpan.FromMicroseconds(time.Nanoseconds / 1000.0)
            : Stopwatch.GetElapsedTime(0);

    static double MeasureSorting()
    {
        var random = new Random(1);
        int[] numbers = [.. Enumerable.Range(0, SortedNumbers).Select(_ => random.Next())];
        var watch = Stopwatch.StartNew();
        Array.Sort(numbers);
        return watch.Elapsed.TotalMilliseconds;
    }

    [DllImport("libc")]
    static extern int clock_gettime(int clock, out Time time);

    struct Time
    {
        public nint Seconds, Nanoseconds;
    }
}
