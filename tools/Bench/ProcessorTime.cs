using System.Diagnostics;
using System.Runtime.InteropServices;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>The time for which a processor has really worked, whatever else the machine does.</summary>
static class ProcessorTime
{
    const int ThisThread = 3;

    public static TimeSpan OfProcess => Environment.CpuUsage.TotalTime;

    /// <summary>That of the thread which asks; where it cannot be told, the time that has passed.</summary>
    public static TimeSpan OfThread =>
        OperatingSystem.IsLinux() && clock_gettime(ThisThread, out var time) == 0
            ? TimeSpan.FromSeconds(time.Seconds) + TimeSpan.FromMicroseconds(time.Nanoseconds / 1000.0)
            : Stopwatch.GetElapsedTime(0);

    /// <summary>What frames take on a machine that does nothing else: while one thread plays, the others share what there is to draw.</summary>
    public static TimeSpan OfFrames(TimeSpan thread, TimeSpan process) => thread + (process - thread) / Screen.MostPainters;

    [DllImport("libc")]
    static extern int clock_gettime(int clock, out Time time);

    struct Time
    {
        public nint Seconds, Nanoseconds;
    }
}
