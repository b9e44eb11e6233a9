using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>The device's clock. Its timestamps include the time in which the machine sleeps; those of .NET do so only on some systems.</summary>
public class DeviceClock : TimeProvider
{
    const long NanosecondsPerSecond = 1_000_000_000;

    /// <summary>The system's id of the clock that includes sleep. Null if .NET uses that one.</summary>
    static readonly int? clockId = OperatingSystem.IsLinux() ? 7 : OperatingSystem.IsMacOS() ? 6 : null;

    readonly record struct TimeSpec(nint Seconds, nint Nanoseconds);

    public override long TimestampFrequency => clockId is null ? base.TimestampFrequency : NanosecondsPerSecond;

    public override long GetTimestamp()
    {
        if (clockId is not { } clock) return base.GetTimestamp();
        clock_gettime(clock, out var time);
        return time.Seconds * NanosecondsPerSecond + time.Nanoseconds;
    }

    [DllImport("libc")]
    static extern int clock_gettime(int clock, out TimeSpec time);
}
