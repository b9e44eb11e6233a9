using System.Diagnostics;
using System.Runtime.InteropServices;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>CPU time, which other processes hardly influence.</summary>
static class ProcessorTime
{
    const int ThreadClock = 3;

    public static TimeSpan OfProcess => Environment.CpuUsage.TotalTime;

    /// <summary>CPU time of the calling thread; the elapsed time where that is not available.</summary>
    public static TimeSpan OfThread =>
        OperatingSystem.IsLinux() && clock_gettime(ThreadClock, out var time) == 0
            ? TimeSpan.FromSeconds(time.Seconds) + TimeSpan.FromMicroseconds(time.Nanoseconds / 1000.0)
            : Stopwatch.GetElapsedTime(0);

    /// <summary>Estimates the duration of frames on an idle machine: the other threads share the rendering, in addition to the main thread's own
    /// time.</summary>
    public static TimeSpan OfFrames(TimeSpan thread, TimeSpan process) => thread + (process - thread) / Screen.MaxRenderThreads;

    [DllImport("libc")]
    static extern int clock_gettime(int clock, out Time time);

    struct Time
    {
        public nint Seconds, Nanoseconds;
    }
}
