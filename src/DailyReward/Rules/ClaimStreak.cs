using Trillium.Engine;

namespace Trillium.DailyReward;

/// <summary>Stores the streak: on how many days in a row the player has claimed a reward. Dates are stored in UTC, but days follow the local
/// time.</summary>
public static class ClaimStreak
{
    /// <summary>When the player last claimed the normal reward of a day.</summary>
    static readonly Stored<DateTime> claimedAt = new("DailyRewardTimeClaim", default, StorageScope.Account);
    /// <summary>When the player last claimed the extra reward for watching a video.</summary>
    static readonly Stored<DateTime> extraClaimedAt = new("DailyRewardLastTimeClaim", default, StorageScope.Account);

    /// <summary>Original date of a claim that was moved to today because it was in the future. If that date comes, the claim counts from there.
    /// Default if there is none.</summary>
    static readonly Stored<DateTime> futureClaimDate = new("DailyRewardTimeClaimAhead", default, StorageScope.Account);

    /// <summary>Number of days in the streak, up to the last claim.</summary>
    static readonly Stored<int> streakLength = new("DailyRewardDailyRewardClaimCount", 0, StorageScope.Account);

    /// <summary>Date of the last claim before the current streak. If that streak began only because the clock was ahead, the previous one is
    /// restored.</summary>
    static readonly Stored<DateTime> previousStreakEnd = new("DailyRewardFormerTimeClaim", default, StorageScope.Account);
    /// <summary>Number of days in the previous streak.</summary>
    static readonly Stored<int> previousStreakLength = new("DailyRewardFormerClaimCount", 0, StorageScope.Account);

    /// <summary>Whether the player has ever claimed a reward, on any device.</summary>
    public static bool HasBegun => claimedAt.Exists;

    /// <summary>Moves claims with a future date to today. Otherwise nothing could be claimed until that date.</summary>
    public static void CorrectFutureClaims(DateTime now)
    {
        if (Day.DaysSince(GetUtc(claimedAt), now) < 0)
        {
            if (GetUtc(claimedAt) > GetUtc(futureClaimDate)) futureClaimDate.Value = claimedAt.Value;
            RestorePreviousStreak(now);
            claimedAt.Value = now;
        }
        if (Day.DaysSince(GetUtc(extraClaimedAt), now) < 0) extraClaimedAt.Value = now;
    }

    /// <summary>Continues the previous streak if the current one began only because the clock was ahead, and the player has missed no day
    /// meanwhile. Today counts as claimed.</summary>
    static void RestorePreviousStreak(DateTime now)
    {
        var claimCount = streakLength.Value;
        if (Day.DaysSince(GetUtc(claimedAt).AddDays(1 - claimCount), now) >= 0) return;
        var daysPassed = Day.DaysSince(GetUtc(previousStreakEnd), now);
        if (daysPassed < 0 || daysPassed > claimCount + 1) return;
        streakLength.Value = Math.Max(claimCount, previousStreakLength.Value + Math.Min(daysPassed, claimCount));
    }

    public static StreakStatus GetToday(DateTime now)
    {
        var claimedDay = Math.Max(1, streakLength.Value);
        var lastClaimDate = GetUtc(futureClaimDate) > GetUtc(claimedAt) && Day.DaysSince(GetUtc(futureClaimDate), now) >= 0
            ? GetUtc(futureClaimDate)
            : GetUtc(claimedAt);
        var daysPassed = Day.DaysSince(lastClaimDate, now);
        // The streak has ended, or the player has never claimed a reward.
        if (daysPassed > 1) return new(1, Claim.Normal, TimeSpan.Zero);
        if (daysPassed == 1) return new(claimedDay + 1, Claim.Normal, TimeSpan.Zero);
        var canClaimExtra = daysPassed == 0 && Day.DaysSince(GetUtc(extraClaimedAt), now) != 0;
        return new(claimedDay, canClaimExtra ? Claim.Extra : Claim.None, Day.GetEnd(lastClaimDate) - now);
    }

    /// <summary>Records the claim of a reward and returns its day of the streak. Returns null if the reward could not be claimed at the given
    /// time.</summary>
    public static int? TryClaim(Claim claim, DateTime pressedAt)
    {
        var today = GetToday(pressedAt);
        if (claim == Claim.None || today.Claimable != claim) return null;
        Day.Record(pressedAt);
        if (claim == Claim.Extra)
        {
            extraClaimedAt.Value = pressedAt;
            return today.Day;
        }
        if (today.Day == 1) (previousStreakEnd.Value, previousStreakLength.Value) = (claimedAt.Value, streakLength.Value);
        (claimedAt.Value, streakLength.Value, futureClaimDate.Value) = (pressedAt, today.Day, default);
        return today.Day;
    }

    /// <summary>Sets the streak as if all days before this one had been claimed, the last of them yesterday. The day must be at least 2.</summary>
    internal static void SetStreakDay(int day, DateTime now)
    {
        Clear();
        (claimedAt.Value, streakLength.Value) = (now.AddDays(-1), day - 1);
    }

    /// <summary>Returns a stored date in UTC. Earlier versions of the game stored local dates.</summary>
    static DateTime GetUtc(Stored<DateTime> date) => date.Value == default ? default : date.Value.ToUniversalTime();

    internal static void Clear()
    {
        claimedAt.Delete();
        extraClaimedAt.Delete();
        futureClaimDate.Delete();
        previousStreakEnd.Delete();
        previousStreakLength.Delete();
        streakLength.Delete();
    }
}
