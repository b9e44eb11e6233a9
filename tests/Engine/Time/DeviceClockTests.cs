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
}
