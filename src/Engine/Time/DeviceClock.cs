using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>The device's clock. Its timestamps include the time in which the machine sleeps; those of .NET do so only on Windows.</summary>
public class DeviceClock : TimeProvider
{
    const long NanosecondsPerSecond = 1_000_000_000;

    /// <summary>The id that Linux gives to the clock that includes sleep.</summary>
    const int BootTimeClock = 7;

    static readonly TimeSpan zoneCheckInterval = TimeSpan.FromMinutes(10);

    long zoneReadAt;

    readonly record struct TimeSpec(nint Seconds, nint Nanoseconds);

    /// <summary>The device's time zone. .NET reads it only once, but the player may travel while the game stays open.</summary>
    public override TimeZoneInfo LocalTimeZone
    {
        get
        {
            if (GetElapsedTime(zoneReadAt) > zoneCheckInterval)
            {
                TimeZoneInfo.ClearCachedData();
                zoneReadAt = GetTimestamp();
            }
            return TimeZoneInfo.Local;
        }
    }

    public override long TimestampFrequency => OperatingSystem.IsLinux() ? NanosecondsPerSecond : base.TimestampFrequency;

    public override long GetTimestamp()
    {
        if (!OperatingSystem.IsLinux()) return base.GetTimestamp();
        clock_gettime(BootTimeClock, out var time);
        return time.Seconds * NanosecondsPerSecond + time.Nanoseconds;
    }

    [DllImport("libc")]
    static extern int clock_gettime(int clock, out TimeSpec time);
}
