using System.Diagnostics;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class DeviceClockTests
{
    [Fact]
    public void Device_clock_runs_as_fast_as_a_stopwatch()
    {
        var clock = new DeviceClock();
        var outerWatch = Stopwatch.StartNew();
        var start = clock.GetTimestamp();
        var innerWatch = Stopwatch.StartNew();
        Thread.Sleep(30);
        var minimum = innerWatch.Elapsed;
        var elapsed = clock.GetElapsedTime(start);
        var tolerance = TimeSpan.FromMilliseconds(1);
        Assert.InRange(elapsed, minimum - tolerance, outerWatch.Elapsed + tolerance);
    }

    [Fact]
    public void Time_zone_changes_with_that_of_the_device_while_the_game_stays_open()
    {
        // Windows has no such variable.
        if (OperatingSystem.IsWindows()) return;
        const string variable = "TZ", destination = "Pacific/Kiritimati";
        var (clock, home) = (new SleepingClock(), Environment.GetEnvironmentVariable(variable));
        Assert.NotEqual(destination, clock.LocalTimeZone.Id);
        try
        {
            Environment.SetEnvironmentVariable(variable, destination);
            clock.Slept = TimeSpan.FromHours(20);
            Assert.Equal(destination, clock.LocalTimeZone.Id);
        }
        finally
        {
            Environment.SetEnvironmentVariable(variable, home);
            TimeZoneInfo.ClearCachedData();
        }
    }

    sealed class SleepingClock : DeviceClock
    {
        public TimeSpan Slept { get; set; }

        public override long GetTimestamp() => base.GetTimestamp() + (long)(Slept.TotalSeconds * TimestampFrequency);
    }
}
