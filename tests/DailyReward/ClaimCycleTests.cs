using System.Globalization;
using Trillium.DailyReward;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class ClaimCycleTests
{
    public ClaimCycleTests() => _ = new Game { Time = new HandClock() };

    /// <summary>Claims now and then, twice in a breath, over midnight, and looks at other days meanwhile, as a wrong clock would.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Each_day_pays_at_most_twice_and_the_streak_counts_the_days_claimed_in_a_row(int seed)
    {
        var random = new Random(seed);
        var now = Date("2025-12-20 08:00");
        var paid = new List<(DateTime Day, Claim Claim, int Number)>();
        for (var i = 0; i < 2000; i++)
        {
            now = now.AddMinutes(random.Next(10) == 0 ? random.Next(3000) : random.Next(300));
            var before = ClaimCycle.Look(now);
            ClaimCycle.Look(now.AddDays(random.Next(-30, 30)));
            Assert.Equal(before, ClaimCycle.Look(now));
            if (random.Next(3) == 0) continue;
            var claim = (Claim)random.Next(3);
            // A video may end when the day is over.
            var pressedAt = now;
            now = now.AddMinutes(random.Next(2));
            for (var press = 0; press < 2; press++)
                if (ClaimCycle.TryClaim(claim, pressedAt) is { } number) paid.Add((pressedAt.Date, claim, number));
        }
        Assert.Equal(paid.Select(each => (each.Day, each.Claim)).Distinct(), paid.Select(each => (each.Day, each.Claim)));
        var (streak, last) = (0, DateTime.MinValue);
        foreach (var (day, claim, number) in paid)
        {
            if (claim == Claim.Normal) (streak, last) = (last == day.AddDays(-1) ? streak + 1 : 1, day);
            Assert.Equal((streak, last), (number, day));
        }
        Assert.InRange(paid.Max(each => each.Number), 5, 1000);
    }

    [Theory]
    [InlineData("2025-03-05 18:00", Claim.Extra, 1, "06:00:00")]
    [InlineData("2025-03-06 00:01", Claim.Normal, 2, "00:00:00")]
    [InlineData("2025-03-07 00:01", Claim.Normal, 1, "00:00:00")]
    [InlineData("2025-01-04 18:00", Claim.Extra, 1, "06:00:00")]
    public void After_a_claim_the_next_waits_for_midnight_and_not_longer_than_a_day(string asked, Claim open, int day, string left)
    {
        Assert.Equal(1, ClaimCycle.TryClaim(Claim.Normal, Date("2025-03-05 10:00")));
        ClaimCycle.ForgetFuture(Date(asked));
        Assert.Equal(new Today(day, open, TimeSpan.Parse(left, CultureInfo.InvariantCulture)), ClaimCycle.Look(Date(asked)));
    }

    [Fact]
    public void Visits_with_a_clock_that_is_behind_keep_the_streak()
    {
        ClaimCycle.TryClaim(Claim.Normal, Date("2025-03-05 10:00"));
        ClaimCycle.TryClaim(Claim.Normal, Date("2025-03-06 10:00"));
        ClaimCycle.ForgetFuture(Date("2025-03-02 10:00"));
        ClaimCycle.ForgetFuture(Date("2025-02-27 10:00"));
        ClaimCycle.ForgetFuture(Date("2025-03-07 10:00"));
        Assert.Equal(3, ClaimCycle.TryClaim(Claim.Normal, Date("2025-03-07 10:00")));
    }

    [Fact]
    public void A_claim_by_a_clock_set_ahead_ends_no_streak_and_costs_no_later_day()
    {
        for (var day = 1; day <= 4; day++) ClaimCycle.TryClaim(Claim.Normal, Date($"2025-03-0{day} 10:00"));
        Assert.Equal(1, ClaimCycle.TryClaim(Claim.Normal, Date("2025-04-14 10:00")));
        ClaimCycle.ForgetFuture(Date("2025-03-05 12:00"));
        Assert.Equal(new Today(6, Claim.Normal, TimeSpan.Zero), ClaimCycle.Look(Date("2025-03-06 10:00")));
        // Nor does it cost the day itself, once that has come.
        for (var day = 6; day <= 45; day++) Assert.Equal(day, ClaimCycle.TryClaim(Claim.Normal, Date("2025-02-28 10:00").AddDays(day)));
    }

    [Fact]
    public void Moving_the_time_zone_opens_no_other_gift()
    {
        var clock = new HandClock();
        _ = new Game { Time = clock };
        Assert.Equal(1, ClaimCycle.TryClaim(Claim.Normal, clock.Date));
        clock.Pass(TimeSpan.FromHours(1));
        for (var hours = -12; hours <= 14; hours++)
        {
            clock.Zone = TimeZoneInfo.CreateCustomTimeZone("new", TimeSpan.FromHours(hours), null, null);
            Assert.Equal((1, Claim.Extra), (ClaimCycle.Look(clock.Date).Day, ClaimCycle.Look(clock.Date).Open));
        }
    }

    static DateTime Date(string text) =>
        DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal);
}
