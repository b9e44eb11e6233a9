using Trillium.Cloud;
using Trillium.Engine;
using Housekeeping = Trillium.Cloud.Housekeeping;

namespace Trillium.Tests;

public sealed class WrongClockTests : IDisposable
{
    readonly ManualClock clock = new();
    readonly Store store;

    public WrongClockTests()
    {
        store = new(new SqliteDatabase(), clock);
        store.Begin();
    }

    public void Dispose() => store.Dispose();

    [Theory]
    [InlineData(1, false)]
    [InlineData(1, true)]
    [InlineData(30, false)]
    [InlineData(30, true)]
    [InlineData(365, false)]
    [InlineData(365, true)]
    [InlineData(-1, false)]
    [InlineData(-1, true)]
    [InlineData(-30, false)]
    [InlineData(-30, true)]
    [InlineData(-365, false)]
    [InlineData(-365, true)]
    public void Nothing_is_lost_and_nobody_has_to_wait_after_the_clock_was_wrong(int days, bool isRestarted)
    {
        using var folder = new TemporaryFolder();
        using var simulation = new WrongClockSimulation(new SqliteDatabase(folder.GetPath("cloud.db")));
        simulation.Run(days, isRestarted);
    }

    /// <summary>The cloud of a game runs only for minutes at a time, and a server can be off for a month.</summary>
    [Theory]
    [InlineData(0.5)]
    [InlineData(30)]
    [InlineData(30 * 24)]
    public void Expired_mail_is_deleted_however_seldom_the_cloud_runs(double hoursBetweenRuns)
    {
        var mail = new DocumentPath(Collections.Mail, "gift");
        var end = store.GetExpiry(TimeSpan.FromDays(7));
        store.Write(mail, new() { ["ttl"] = end });
        while (store.Now <= end) RunHousekeeping(hoursBetweenRuns);
        // After a break, the player can still find it.
        RunHousekeeping(hoursBetweenRuns);
        Assert.Equal(hoursBetweenRuns > 1, store.Read(mail).Exists);
        RunHousekeeping(hoursBetweenRuns);
        Assert.False(store.Read(mail).Exists);
    }

    [Theory]
    [InlineData(0.5)]
    [InlineData(30)]
    public void Clock_that_was_ahead_for_days_is_trusted_again_after_a_day(double hoursBetweenRuns)
    {
        void PassDays(int days)
        {
            for (var end = clock.UtcNow.AddDays(days); clock.UtcNow < end;) RunHousekeeping(hoursBetweenRuns);
        }
        PassDays(3);
        clock.UtcNow += TimeSpan.FromDays(365);
        PassDays(3);
        clock.UtcNow -= TimeSpan.FromDays(365);
        Assert.True(ConfirmedTime.IsClockBehind(store));
        PassDays(2);
        Assert.False(ConfirmedTime.IsClockBehind(store));
    }

    void RunHousekeeping(double hoursUntilNextRun)
    {
        while (Housekeeping.Run(store, new())) { }
        clock.Advance(TimeSpan.FromHours(hoursUntilNextRun));
    }
}
