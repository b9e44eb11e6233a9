namespace Trillium.Engine;

/// <summary>The days of a player, for everything available once a day. A day begins at local midnight, but at least 20 hours after the previous one:
/// changing the time zone does not start another day, and no day is lost by travelling. All dates are in UTC.</summary>
public static class Day
{
    static readonly TimeSpan minLength = TimeSpan.FromHours(20);

    /// <summary>The start of the last day recorded, and of the one recorded before it.</summary>
    static readonly Stored<DateTime> lastStart = new("DayBegin", default, StorageScope.Account);
    static readonly Stored<DateTime> previousStart = new("FormerDayBegin", default, StorageScope.Account);

    /// <summary>Stores when today began. Call it when something available once a day is used.</summary>
    public static void Record(DateTime now)
    {
        var start = GetStart(now);
        if (start == lastStart.Value) return;
        if (start > lastStart.Value) previousStart.Value = lastStart.Value;
        lastStart.Value = start;
    }

    /// <summary>Returns the number of days started since then: 0 for today, negative for a future date, caused by a wrong clock.</summary>
    public static int DaysSince(DateTime done, DateTime now)
    {
        if (done == default) return int.MaxValue;
        if (done >= GetEnd(now)) return -1;
        // A day has only 23 hours when the clocks go forward. The extra hour keeps it from being rounded down to 0 days.
        return done >= GetStart(now) ? 0 : Math.Max(1, (int)(GetStart(now) - GetStart(done) + TimeSpan.FromHours(1)).TotalDays);
    }

    /// <summary>Returns the end of the day that contains this time.</summary>
    public static DateTime GetEnd(DateTime time) => GetNextStart(GetStart(time));

    /// <summary>Formats a time like "23:04:05". It can exceed 24 hours.</summary>
    public static string FormatCountdown(TimeSpan remaining) => $"{(int)remaining.TotalHours:00}:{remaining:mm\\:ss}";

    static DateTime GetStart(DateTime time)
    {
        // A day in the future was recorded by a wrong clock.
        var known = lastStart.Value <= time ? lastStart.Value : previousStart.Value;
        if (known == default || known > time) return GetMidnight(time);
        var next = GetNextStart(known);
        return time < next ? known : Max(next, GetMidnight(time));
    }

    static DateTime GetNextStart(DateTime start) => Max(GetMidnight(start, daysLater: 1), start + minLength);

    static DateTime Max(DateTime first, DateTime second) => first > second ? first : second;

    static DateTime GetMidnight(DateTime time, int daysLater = 0)
    {
        var zone = Game.Current.Time.LocalTimeZone;
        var midnight = TimeZoneInfo.ConvertTimeFromUtc(time, zone).Date.AddDays(daysLater);
        return DateTime.SpecifyKind(midnight - zone.GetUtcOffset(midnight), DateTimeKind.Utc);
    }
}
