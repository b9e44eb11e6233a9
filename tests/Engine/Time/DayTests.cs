using Trillium.Engine;

namespace Trillium.Tests;

public sealed class DayTests
{
    readonly ManualClock clock = new();

    public DayTests() => _ = new Game { Time = clock };

    DateTime LocalTime => TimeZoneInfo.ConvertTimeFromUtc(clock.UtcNow, clock.Zone);

    [Fact]
    public void Day_begins_at_midnight_even_when_daylight_saving_time_changes()
    {
        var summerTime = TimeZoneInfo.AdjustmentRule.CreateAdjustmentRule(
            DateTime.MinValue.Date, DateTime.MaxValue.Date, TimeSpan.FromHours(1), ToTransition(month: 3, hour: 2), ToTransition(month: 4, hour: 3));
        clock.Zone = TimeZoneInfo.CreateCustomTimeZone("summer", TimeSpan.FromHours(-5), null, null, null, [summerTime]);
        var (previousDate, lastDate) = (clock.UtcNow.AddDays(-1), clock.UtcNow);
        Day.Record(lastDate);
        for (var hour = 0; hour < 24 * 60; hour++)
        {
            clock.Advance(TimeSpan.FromHours(1));
            var days = LocalTime.Hour == 0 ? 1 : 0;
            Assert.Equal((days, days + 1), (Day.DaysSince(lastDate, clock.UtcNow), Day.DaysSince(previousDate, clock.UtcNow)));
            if (days == 0) continue;
            (previousDate, lastDate) = (lastDate, clock.UtcNow);
            Day.Record(lastDate);
        }

        static TimeZoneInfo.TransitionTime ToTransition(int month, int hour) =>
            TimeZoneInfo.TransitionTime.CreateFixedDateRule(new(1, 1, 1, hour, 0, 0), month, 20);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(12)]
    [InlineData(50)]
    public void Days_last_20_to_24_hours_on_average_however_often_the_time_zone_changes(int averageHoursInZone)
    {
        const int hours = 5000;
        var random = new Random(averageHoursInZone);
        var (lastDate, dayCount) = (clock.UtcNow, 0);
        Day.Record(lastDate);
        for (var hour = 0; hour < hours; hour++)
        {
            if (random.Next(averageHoursInZone) == 0)
                clock.Zone = TimeZoneInfo.CreateCustomTimeZone("new", TimeSpan.FromHours(random.Next(-12, 15)), null, null);
            clock.Advance(TimeSpan.FromHours(1));
            var days = Day.DaysSince(lastDate, clock.UtcNow);
            if (days == 0) continue;
            Assert.Equal(1, days);
            dayCount++;
            Day.Record(lastDate = clock.UtcNow);
        }
        Assert.InRange(dayCount, hours / 24, hours / 20 + 1);
    }

    [Theory]
    [InlineData("0:04:05", "00:04:05")]
    [InlineData("1.00:39:59", "24:39:59")]
    public void Countdown_can_exceed_24_hours(string remaining, string expected) =>
        Assert.Equal(expected, Day.FormatCountdown(TimeSpan.Parse(remaining)));
}
