using System.Diagnostics;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class DeviceClockTests
{
    [Fact]
    public void Device_clock_runs_as_fast_as_a_stopwatch()
    {
        var clock = new DeviceClock();
        var outer = Stopwatch.StartNew();
        var start = clock.GetTimestamp();
        var inner = Stopwatch.StartNew();
        Thread.Sleep(30);
        var minimum = inner.Elapsed;
        var passed = clock.GetElapsedTime(start);
        var tolerance = TimeSpan.FromMilliseconds(1);
        Assert.InRange(passed, minimum - tolerance, outer.Elapsed + tolerance);
    }
}
