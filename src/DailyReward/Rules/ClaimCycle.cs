using Trillium.Engine;

namespace Trillium.DailyReward;

/// <summary>The streak of days on which a reward was claimed. A day left out ends it. Looking changes nothing, and a claim counts for the day
/// on which its button was pressed, however long its video took. All dates are universal.</summary>
public static class ClaimCycle
{
    static readonly Stored<DateTime> claimed = new("DailyRewardTimeClaim", default, Fate.Account);
    static readonly Stored<DateTime> claimedExtra = new("DailyRewardLastTimeClaim", default, Fate.Account);

    /// <summary>Where the last claim lay before the clock went back: it holds again when that day has come.</summary>
    static readonly Stored<DateTime> ahead = new("DailyRewardTimeClaimAhead", default, Fate.Account);

    /// <summary>The days of the streak, up to the last claim.</summary>
    static readonly Stored<int> count = new("DailyRewardDailyRewardClaimCount", 0, Fate.Account);

    /// <summary>The last day of the streak that this one has ended, and how many it had:
    /// it goes on where the clock turns out to have been ahead.</summary>
    static readonly Stored<DateTime> formerLast = new("DailyRewardFormerTimeClaim", default, Fate.Device);
    static readonly Stored<int> formerCount = new("DailyRewardFormerClaimCount", 0, Fate.Device);

    /// <summary>What was claimed while the clock was set ahead counts as claimed today, or the calendar would stay shut until that day.</summary>
    public static void ForgetFuture(DateTime now)
    {
        if (Day.Since(At(claimed), now) < 0)
        {
            if (At(claimed) > At(ahead)) ahead.Value = claimed.Value;
            claimed.Value = now;
            var passed = Day.Since(At(formerLast), now);
            if (passed is 0 or 1) count.Value = formerCount.Value + passed;
        }
        if (Day.Since(At(claimedExtra), now) < 0) claimedExtra.Value = now;
    }

    public static Today Look(DateTime now)
    {
        var day = Math.Max(1, count.Value);
        var last = At(ahead) > At(claimed) && Day.Since(At(ahead), now) >= 0 ? At(ahead) : At(claimed);
        var passed = Day.Since(last, now);
        // A player who never claimed counts as one who came too late.
        if (passed > 1) return new(1, Claim.Normal, TimeSpan.Zero);
        if (passed == 1) return new(day + 1, Claim.Normal, TimeSpan.Zero);
        var isExtraOpen = passed == 0 && Day.Since(At(claimedExtra), now) != 0;
        return new(day, isExtraOpen ? Claim.Extra : Claim.None, Day.End(last) - now);
    }

    /// <summary>Takes it up, when it was open at that moment. Answers the day that is paid; null for none.</summary>
    public static int? TryClaim(Claim claim, DateTime pressedAt)
    {
        var today = Look(pressedAt);
        if (claim == Claim.None || today.Open != claim) return null;
        Day.Note(pressedAt);
        if (claim == Claim.Extra)
        {
            claimedExtra.Value = pressedAt;
            return today.Day;
        }
        if (today.Day == 1) (formerLast.Value, formerCount.Value) = (claimed.Value, count.Value);
        (claimed.Value, count.Value, ahead.Value) = (pressedAt, today.Day, default);
        return today.Day;
    }

    /// <summary>As if the days before it had been claimed, the last of them yesterday.</summary>
    internal static void GoTo(int day, DateTime now)
    {
        Clear();
        (claimed.Value, count.Value) = (now.AddDays(-1), day - 1);
    }

    /// <summary>Earlier versions of the game have stored local dates.</summary>
    static DateTime At(Stored<DateTime> date) => date.Value == default ? default : date.Value.ToUniversalTime();

    internal static void Clear()
    {
        claimed.Delete();
        claimedExtra.Delete();
        ahead.Delete();
        formerLast.Delete();
        formerCount.Delete();
        count.Delete();
    }
}
