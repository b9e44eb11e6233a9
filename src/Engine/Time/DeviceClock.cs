using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>The device's clock. Its time since the start goes on while the machine sleeps, which that of the framework does only on some.</summary>
public class DeviceClock : TimeProvider
{
    const long Nanoseconds = 1_000_000_000;

    /// <summary>The system's number for the clock that counts sleep; null where the framework reads that one already.</summary>
    static readonly int? sleepless = OperatingSystem.IsLinux() ? 7 : OperatingSystem.IsMacOS() ? 6 : null;

    readonly record struct Moment(nint Seconds, nint Nanoseconds);

    public override long TimestampFrequency => sleepless is null ? base.TimestampFrequency : Nanoseconds;

    public override long GetTimestamp()
    {
        if (sleepless is not { } clock) return base.GetTimestamp();
        clock_gettime(clock, out var time);
        return time.Seconds * Nanoseconds + time.Nanoseconds;
    }

    [DllImport("libc")]
    static extern int clock_gettime(int clock, out Moment time);
}
