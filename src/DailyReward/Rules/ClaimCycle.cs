using Trillium.Engine;

namespace Trillium.DailyReward;

/// <summary>Stores the streak of consecutive days with a claimed reward. A claim counts for the day on which its button was pressed, however long the
/// video took. All dates are UTC.</summary>
public static class ClaimCycle
{
    static readonly Stored<DateTime> claimed = new("DailyRewardTimeClaim", default, StorageScope.Account);
    static readonly Stored<DateTime> claimedExtra = new("DailyRewardLastTimeClaim", default, StorageScope.Account);

    /// <summary>Date of the last claim, if it was in the future when the clock was set back. It applies again from that day on.</summary>
    static readonly Stored<DateTime> futureClaim = new("DailyRewardTimeClaimAhead", default, StorageScope.Account);

    /// <summary>Number of days in the streak, up to the last claim.</summary>
    static readonly Stored<int> count = new("DailyRewardDailyRewardClaimCount", 0, StorageScope.Account);

    /// <summary>Last day and length of the previous streak. It continues if the clock was wrong when the current streak began.</summary>
    static readonly Stored<DateTime> previousStreakEnd = new("DailyRewardFormerTimeClaim", default, StorageScope.Device);
    static readonly Stored<int> previousCount = new("DailyRewardFormerClaimCount", 0, StorageScope.Device);

    /// <summary>Treats claims with a future date as claimed today. Otherwise the calendar would stay locked until that day.</summary>
    public static void CorrectFutureClaims(DateTime now)
    {
        if (Day.DaysSince(GetUtc(claimed), now) < 0)
        {
            if (GetUtc(claimed) > GetUtc(futureClaim)) futureClaim.Value = claimed.Value;
            claimed.Value = now;
            var daysPassed = Day.DaysSince(GetUtc(previousStreakEnd), now);
            if (daysPassed is 0 or 1) count.Value = previousCount.Value + daysPassed;
        }
        if (Day.DaysSince(GetUtc(claimedExtra), now) < 0) claimedExtra.Value = now;
    }

    public static Today GetToday(DateTime now)
    {
        var day = Math.Max(1, count.Value);
        var last = GetUtc(futureClaim) > GetUtc(claimed) && Day.DaysSince(GetUtc(futureClaim), now) >= 0 ? GetUtc(futureClaim) : GetUtc(claimed);
        var daysPassed = Day.DaysSince(last, now);
        // The streak has ended, or the player has never claimed a reward.
        if (daysPassed > 1) return new(1, Claim.Normal, TimeSpan.Zero);
        if (daysPassed == 1) return new(day + 1, Claim.Normal, TimeSpan.Zero);
        var isExtraOpen = daysPassed == 0 && Day.DaysSince(GetUtc(claimedExtra), now) != 0;
        return new(day, isExtraOpen ? Claim.Extra : Claim.None, Day.GetEnd(last) - now);
    }

    /// <summary>Claims a reward if that was possible at the given time. Returns the day of the streak to pay for; null if nothing could be
    /// claimed.</summary>
    public static int? TryClaim(Claim claim, DateTime pressedAt)
    {
        var today = GetToday(pressedAt);
        if (claim == Claim.None || today.Claimable != claim) return null;
        Day.Record(pressedAt);
        if (claim == Claim.Extra)
        {
            claimedExtra.Value = pressedAt;
            return today.Day;
        }
        if (today.Day == 1) (previousStreakEnd.Value, previousCount.Value) = (claimed.Value, count.Value);
        (claimed.Value, count.Value, futureClaim.Value) = (pressedAt, today.Day, default);
        return today.Day;
    }

    /// <summary>Sets the streak as if all days before this one had been claimed, the last of them yesterday.</summary>
    internal static void SetDay(int day, DateTime now)
    {
        Clear();
        (claimed.Value, count.Value) = (now.AddDays(-1), day - 1);
    }

    /// <summary>Earlier versions of the game have stored local dates.</summary>
    static DateTime GetUtc(Stored<DateTime> date) => date.Value == default ? default : date.Value.ToUniversalTime();

    internal static void Clear()
    {
        claimed.Delete();
        claimedExtra.Delete();
        futureClaim.Delete();
        previousStreakEnd.Delete();
        previousCount.Delete();
        count.Delete();
    }
}
