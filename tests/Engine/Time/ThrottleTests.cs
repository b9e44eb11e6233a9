using System.Globalization;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class ThrottleTests
{
    readonly Game game = new() { Time = new ManualClock() };

    [Theory]
    [InlineData("2025-03-05 00:00", "2025-03-05 23:59", false, false)]
    [InlineData("2025-03-05 23:59", "2025-03-06 00:00", true, false)]
    [InlineData("2025-03-05 00:00", "2025-03-07 00:00", true, true)]
    [InlineData("2025-03-05 10:00", "2025-03-04 10:00", false, false)]
    [InlineData("2024-12-31 10:00", "2025-01-01 00:01", true, false)]
    [InlineData("2024-12-31 10:00", "2025-01-02 00:01", true, true)]
    [InlineData("2024-12-30 10:00", "2025-01-01 00:01", true, true)]
    [InlineData("2023-12-31 10:00", "2025-01-01 00:01", true, true)]
    [InlineData("2025-12-31 10:00", "2025-01-01 10:00", false, false)]
    [InlineData("2024-02-29 10:00", "2024-03-01 10:00", true, false)]
    public void Daily_action_is_allowed_again_on_the_next_calendar_day(string recordedAt, string checkedAt, bool isAllowed, bool isSkippedDayReported)
    {
        var now = ParseDate(recordedAt);
        var throttle = new Throttle(() => now);
        throttle.RecordNow("thing");
        now = ParseDate(checkedAt);
        var isReported = false;
        Assert.Equal(isAllowed, throttle.IsNewDay("thing", () => isReported = true));
        Assert.Equal(isSkippedDayReported, isReported);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(359, false)]
    [InlineData(360, true)]
    [InlineData(-1, false)]
    public void Action_is_allowed_again_after_the_given_hours(int minutesLater, bool isAllowed)
    {
        var now = ParseDate("2025-03-05 18:30");
        var throttle = new Throttle(() => now);
        throttle.RecordNow("thing");
        Assert.Equal(new TimeSpan(5, 29, 59), throttle.GetRestOfDay("thing"));
        now = now.AddMinutes(minutesLater);
        Assert.Equal(isAllowed, throttle.HasElapsed("thing", 6));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("abc")]
    [InlineData("")]
    public void Action_without_a_valid_last_time_is_allowed(string? storedTime)
    {
        if (storedTime is not null) new Stored<string>("thing", "", StorageScope.Account).Value = storedTime;
        var throttle = new Throttle(() => ParseDate("2025-03-05 18:30"));
        Assert.True(throttle.IsNewDay("thing", () => Assert.Fail("nothing was skipped")));
        Assert.True(throttle.HasElapsed("thing", 6));
        Assert.Equal((null, TimeSpan.Zero, TimeSpan.Zero), (throttle.Last("thing"), throttle.Since("thing"), throttle.GetRestOfDay("thing")));
    }

    [Fact]
    public void Date_recorded_by_a_wrong_clock_blocks_no_longer_than_a_new_one()
    {
        var (now, isClockTrusted) = (ParseDate("2026-01-01 10:00"), false);
        var throttle = new Throttle(() => now, () => isClockTrusted);
        throttle.RecordNow("thing");
        now = ParseDate("2025-03-05 18:30");
        Assert.Equal(ParseDate("2026-01-01 10:00"), throttle.Last("thing"));
        isClockTrusted = true;
        Assert.False(throttle.IsNewDay("thing") || throttle.HasElapsed("thing", 6));
        now = now.AddHours(6);
        Assert.True(throttle.IsNewDay("thing") && throttle.HasElapsed("thing", 6));
    }

    [Fact]
    public void Hours_are_not_counted_until_the_time_is_known()
    {
        var (now, isTimeKnown) = (ParseDate("2025-03-05 18:30"), true);
        var throttle = new Throttle(() => now, () => isTimeKnown);
        throttle.RecordNow("thing");
        (now, isTimeKnown) = (now.AddDays(1), false);
        Assert.False(throttle.HasElapsed("thing", 6));
        Assert.True(throttle.HasElapsed("other thing", 6));
        isTimeKnown = true;
        Assert.True(throttle.HasElapsed("thing", 6));
    }

    static DateTime ParseDate(string text) =>
        DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal);
}
