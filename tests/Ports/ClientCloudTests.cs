using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class ClientCloudTests
{
    [Fact]
    public void Time_of_the_cloud_stays_right_when_the_device_clock_is_set()
    {
        var (game, clock, cloudClock) = (new Game(), new ManualClock(), new ManualClock());
        game.Time = clock;
        using var host = new CloudHost(new SqliteDatabase(), time: cloudClock);
        using var cloud = new LocalCloud(host);
        cloud.SignInAnonymously(_ => { });
        for (var i = 0; i < 10; i++) game.Step(0);
        clock.UtcNow += TimeSpan.FromDays(3);
        Assert.Equal(cloudClock.UtcNow, cloud.Now.UtcDateTime);
    }
}
