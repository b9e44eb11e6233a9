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

    [Fact]
    public void Cloud_on_the_device_keeps_to_the_system_clock_which_can_be_set()
    {
        using var folder = new TemporaryFolder();
        var (game, clock, isConnected) = (new Game(), new ManualClock(), false);
        game.Time = clock;
        using var cloud = new LocalCloud(folder.Path, new(), new());
        cloud.Connect(_ => isConnected = true);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            game.Step(0);
            return isConnected;
        }, TimeSpan.FromSeconds(60)));
        // The system clock cannot be set in a test, so let more time pass in the game than in the system.
        clock.Advance(TimeSpan.FromDays(3));
        Assert.InRange(cloud.Now, DateTimeOffset.UtcNow - TimeSpan.FromHours(1), DateTimeOffset.UtcNow);
    }
}
