using System.Globalization;
using Trillium.DailyReward;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class ClaimStreakTests
{
    public ClaimStreakTests() => _ = new Game { Time = new ManualClock() };

    /// <summary>Claims at random times, and queries other days in between, as a wrong clock would.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Each_claim_pays_once_a_day_and_the_streak_counts_consecutive_days(int seed)
    {
        var random = new Random(seed);
        var now = ParseDate("2025-12-20 08:00");
        var paidClaims = new List<(DateTime Day, Claim Claim, int StreakDay)>();
        for (var i = 0; i < 2000; i++)
        {
            now = now.AddMinutes(random.Next(10) == 0 ? random.Next(3000) : random.Next(300));
            var today = ClaimStreak.GetToday(now);
            ClaimStreak.GetToday(now.AddDays(random.Next(-30, 30)));
            Assert.Equal(today, ClaimStreak.GetToday(now));
            if (random.Next(3) == 0) continue;
            var claim = (Claim)random.Next(3);
            // A claim may require a video ad, which can end after midnight. The day on which the button was pressed counts.
            var pressedAt = now;
            now = now.AddMinutes(random.Next(2));
            for (var press = 0; press < 2; press++)
                if (ClaimStreak.TryClaim(claim, pressedAt) is { } streakDay) paidClaims.Add((pressedAt.Date, claim, streakDay));
        }
        Assert.Equal(paidClaims.Select(each => (each.Day, each.Claim)).Distinct(), paidClaims.Select(each => (each.Day, each.Claim)));
        var (streak, lastDay) = (0, DateTime.MinValue);
        foreach (var (day, claim, streakDay) in paidClaims)
        {
            if (claim == Claim.Normal) (streak, lastDay) = (lastDay == day.AddDays(-1) ? streak + 1 : 1, day);
            Assert.Equal((streak, lastDay), (streakDay, day));
        }
        Assert.InRange(paidClaims.Max(each => each.StreakDay), 5, 1000);
    }

    [Theory]
    [InlineData("2025-03-05 18:00", Claim.Extra, 1, "06:00:00")]
    [InlineData("2025-03-06 00:01", Claim.Normal, 2, "00:00:00")]
    [InlineData("2025-03-07 00:01", Claim.Normal, 1, "00:00:00")]
    [InlineData("2025-01-04 18:00", Claim.Extra, 1, "06:00:00")]
    public void Next_claim_opens_at_midnight_even_after_the_clock_was_set_back(string now, Claim claimable, int day, string remaining)
    {
        Assert.Equal(1, ClaimStreak.TryClaim(Claim.Normal, ParseDate("2025-03-05 10:00")));
        ClaimStreak.CorrectFutureClaims(ParseDate(now));
        Assert.Equal(new StreakStatus(day, claimable, TimeSpan.Parse(remaining, CultureInfo.InvariantCulture)), ClaimStreak.GetToday(ParseDate(now)));
    }

    [Fact]
    public void Visits_with_a_clock_that_is_behind_keep_the_streak()
    {
        // The end of an earlier streak is near the wrong date.
        ClaimStreak.TryClaim(Claim.Normal, ParseDate("2025-03-01 10:00"));
        ClaimStreak.TryClaim(Claim.Normal, ParseDate("2025-03-05 10:00"));
        ClaimStreak.TryClaim(Claim.Normal, ParseDate("2025-03-06 10:00"));
        ClaimStreak.CorrectFutureClaims(ParseDate("2025-03-02 10:00"));
        ClaimStreak.CorrectFutureClaims(ParseDate("2025-02-27 10:00"));
        ClaimStreak.CorrectFutureClaims(ParseDate("2025-03-07 10:00"));
        Assert.Equal(3, ClaimStreak.TryClaim(Claim.Normal, ParseDate("2025-03-07 10:00")));
    }

    [Fact]
    public void Claim_with_a_clock_set_ahead_neither_ends_the_streak_nor_blocks_a_later_day()
    {
        for (var day = 1; day <= 4; day++) ClaimStreak.TryClaim(Claim.Normal, ParseDate($"2025-03-0{day} 10:00"));
        Assert.Equal(1, ClaimStreak.TryClaim(Claim.Normal, ParseDate("2025-04-14 10:00")));
        ClaimStreak.CorrectFutureClaims(ParseDate("2025-03-05 12:00"));
        Assert.Equal(new StreakStatus(6, Claim.Normal, TimeSpan.Zero), ClaimStreak.GetToday(ParseDate("2025-03-06 10:00")));
        // The reward of 14 April can be claimed again when that day comes.
        for (var day = 6; day <= 45; day++) Assert.Equal(day, ClaimStreak.TryClaim(Claim.Normal, ParseDate("2025-02-28 10:00").AddDays(day)));
    }

    /// <summary>After four days, the clock is 40 days ahead on the given number of days. The player claims a reward on each of them.</summary>
    [Theory]
    [InlineData(1, "2025-03-05", 5)]
    [InlineData(1, "2025-03-06", 5)]
    [InlineData(3, "2025-03-08", 7)]
    [InlineData(1, "2025-03-07", 1)]
    public void Days_with_a_clock_set_ahead_continue_the_streak_unless_a_day_was_missed(int wrongDays, string correctedOn, int streak)
    {
        for (var day = 1; day <= 4; day++) ClaimStreak.TryClaim(Claim.Normal, ParseDate($"2025-03-0{day} 10:00"));
        for (var day = 1; day <= wrongDays; day++) ClaimStreak.TryClaim(Claim.Normal, ParseDate("2025-04-13 10:00").AddDays(day));
        var now = ParseDate($"{correctedOn} 20:00");
        ClaimStreak.CorrectFutureClaims(now);
        Assert.Equal((streak, Claim.Extra), (ClaimStreak.GetToday(now).Day, ClaimStreak.GetToday(now).Claimable));
        Assert.Equal(streak + 1, ClaimStreak.TryClaim(Claim.Normal, now.AddDays(1)));
    }

    [Fact]
    public void Changing_the_time_zone_does_not_open_another_reward()
    {
        var clock = new ManualClock();
        _ = new Game { Time = clock };
        Assert.Equal(1, ClaimStreak.TryClaim(Claim.Normal, clock.UtcNow));
        clock.Advance(TimeSpan.FromHours(1));
        for (var hours = -12; hours <= 14; hours++)
        {
            clock.Zone = TimeZoneInfo.CreateCustomTimeZone("new", TimeSpan.FromHours(hours), null, null);
            Assert.Equal((1, Claim.Extra), (ClaimStreak.GetToday(clock.UtcNow).Day, ClaimStreak.GetToday(clock.UtcNow).Claimable));
        }
    }

    static DateTime ParseDate(string text) =>
        DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal);
}
