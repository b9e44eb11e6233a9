using Trillium.Board;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class BoosterTypeTests
{
    readonly ManualClock clock = new();

    public BoosterTypeTests() => _ = new Game { Time = clock };

    [Fact]
    public void No_two_boosters_share_a_stored_key_or_a_code()
    {
        var keys = BoosterType.AllBoosters.Select(booster => booster.Key).Concat(TimedBooster.All.Select(booster => booster.Key)).ToArray();
        var codes = BoosterType.AllBoosters.Select(booster => booster.Code).Concat(TimedBooster.All.Select(booster => booster.Code)).ToArray();
        Assert.Equal(keys.Length, keys.Distinct().Count());
        Assert.Equal(codes.Length, codes.Distinct().Count());
    }

    [Fact]
    public void Minutes_of_a_timed_booster_add_up()
    {
        foreach (var _ in new[] { 1, 2 }) TimedBooster.ExtraTime.Reward.Grant(30, "test");
        Assert.Equal(TimeSpan.FromHours(1), TimedBooster.ExtraTime.Left);
        Assert.False(TimedBooster.Thunder.IsRunning);
        clock.Advance(TimeSpan.FromHours(2));
        Assert.False(TimedBooster.ExtraTime.IsRunning);
        TimedBooster.ExtraTime.Reward.Grant(5, "test");
        Assert.Equal(TimeSpan.FromMinutes(5), TimedBooster.ExtraTime.Left);
    }

    [Fact]
    public void Changes_of_clock_and_time_zone_do_not_affect_timed_boosters()
    {
        clock.Zone = TimeZoneInfo.CreateCustomTimeZone("summer", TimeSpan.FromHours(2), null, null);
        TimedBooster.ExtraTime.Reward.Grant(30, "test");
        clock.Zone = TimeZoneInfo.Utc;
        Assert.Equal(TimeSpan.FromMinutes(30), TimedBooster.ExtraTime.Left);
        // The device's clock was sixty days ahead and is corrected now, which must not make the booster last longer.
        clock.UtcNow = clock.UtcNow.AddDays(-60);
        Assert.Equal(TimeSpan.FromMinutes(30), TimedBooster.ExtraTime.Left);
        // With an offset, the time counts as trusted. The booster must keep its remaining time.
        TimeServerManager.I.TestOffset = TimeSpan.FromMinutes(1);
        Assert.True(TimedBooster.ExtraTime.IsRunning);
        clock.Advance(TimeSpan.FromMinutes(29));
        Assert.Equal(TimeSpan.FromMinutes(1), TimedBooster.ExtraTime.Left);
    }
}
