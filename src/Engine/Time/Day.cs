namespace Trillium.Engine;

/// <summary>The player's days, for all that can be had once in each. One begins at midnight wherever they are, but at least twenty hours after the
/// one before: moving the time zone brings no other day, and a journey costs none. All dates are universal.</summary>
public static class Day
{
    static readonly TimeSpan shortest = TimeSpan.FromHours(20);

    /// <summary>When the last day began on which something was noted, and the one before it.</summary>
    static readonly Stored<DateTime> latest = new("DayBegin", default, Fate.Account);
    static readonly Stored<DateTime> former = new("FormerDayBegin", default, Fate.Account);

    /// <summary>Something is done that can be done once a day: from then on it is known when this day began.</summary>
    public static void Note(DateTime now)
    {
        var begin = Begin(now);
        if (begin == latest.Value) return;
        if (begin > latest.Value) former.Value = latest.Value;
        latest.Value = begin;
    }

    /// <summary>How many days have begun since: 0 for what was done today, and less for what a wrong clock has put on a day to come.</summary>
    public static int Since(DateTime done, DateTime now)
    {
        if (done == default) return int.MaxValue;
        if (done >= End(now)) return -1;
        // A day may have an hour less.
        return done >= Begin(now) ? 0 : Math.Max(1, (int)(Begin(now) - Begin(done) + TimeSpan.FromHours(1)).TotalDays);
    }

    /// <summary>When the day of that moment is over.</summary>
    public static DateTime End(DateTime moment) => Next(Begin(moment));

    /// <summary>"23:04:05". The next day may be more than 24 hours away.</summary>
    public static string Countdown(TimeSpan left) => $"{(int)left.TotalHours:00}:{left:mm\\:ss}";

    static DateTime Begin(DateTime moment)
    {
        // A day that seems to come yet was noted by a wrong clock.
        var known = latest.Value <= moment ? latest.Value : former.Value;
        if (known == default || known > moment) return Midnight(moment);
        var next = Next(known);
        return moment < next ? known : Later(next, Midnight(moment));
    }

    static DateTime Next(DateTime begin) => Later(Midnight(begin, daysLater: 1), begin + shortest);

    static DateTime Later(DateTime one, DateTime other) => one > other ? one : other;

    static DateTime Midnight(DateTime moment, int daysLater = 0)
    {
        var zone = Game.Current.Time.LocalTimeZone;
        var midnight = TimeZoneInfo.ConvertTimeFromUtc(moment, zone).Date.AddDays(daysLater);
        return DateTime.SpecifyKind(midnight - zone.GetUtcOffset(midnight), DateTimeKind.Utc);
    }
}
