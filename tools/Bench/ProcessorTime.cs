using System.Diagnostics;
using System.Runtime.InteropServices;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Measures CPU time, which depends less on other processes than elapsed time does.</summary>
static class ProcessorTime
{
    /// <summary>The value of CLOCK_THREAD_CPUTIME_ID on Linux.</summary>
    const int ThreadCpuTimeClock = 3;

    public static TimeSpan OfProcess => Environment.CpuUsage.TotalTime;

    /// <summary>CPU time of the calling thread; outside Linux, the elapsed time.</summary>
    public static TimeSpan OfThread =>
        OperatingSystem.IsLinux() && clock_gettime(ThreadCpuTimeClock, out var time) == 0
            ? TimeSpan.FromSeconds(time.Seconds) + TimeSpan.FromMicroseconds(time.Nanoseconds / 1000.0)
            : Stopwatch.GetElapsedTime(0);

    /// <summary>Estimates how long frames would take on an idle machine, where the rendering threads run in parallel.</summary>
    public static TimeSpan Estimate(TimeSpan threadTime, TimeSpan processTime) => threadTime + (processTime - threadTime) / Screen.MaxRenderThreads;

    [DllImport("libc")]
    static extern int clock_gettime(int clock, out Time time);

    struct Time
    {
        public nint Seconds, Nanoseconds;
    }
}
