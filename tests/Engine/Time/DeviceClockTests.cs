using System.Diagnostics;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class DeviceClockTests
{
    [Fact]
    public void Its_seconds_are_as_long_as_all_others()
    {
        var (clock, watch) = (new DeviceClock(), Stopwatch.StartNew());
        var start = clock.GetTimestamp();
        Thread.Sleep(50);
        Assert.Equal(watch.Elapsed.TotalSeconds, clock.GetElapsedTime(start).TotalSeconds, tolerance: 0.02);
    }
}
