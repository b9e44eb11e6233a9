using System.Diagnostics;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class DeviceClockTests
{
    [Fact]
    public void Its_seconds_are_as_long_as_all_others()
    {
        var clock = new DeviceClock();
        var outer = Stopwatch.StartNew();
        var start = clock.GetTimestamp();
        var inner = Stopwatch.StartNew();
        Thread.Sleep(30);
        var least = inner.Elapsed;
        var passed = clock.GetElapsedTime(start);
        var hair = TimeSpan.FromMilliseconds(1);
        Assert.InRange(passed, least - hair, outer.Elapsed + hair);
    }
}
