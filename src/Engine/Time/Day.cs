namespace Trillium.Engine;

/// <summary>The days of a player, for everything available once a day. A day begins at local midnight, but at least 20 hours after the previous one,
/// in case the time zone changes. All dates are in UTC.</summary>
public static class Day
{
    static readonly TimeSpan minLength = TimeSpan.FromHours(20);

    /// <summary>The start of the last recorded day.</summary>
    static readonly Stored<DateTime> lastStart = new("DayBegin", default, StorageScope.Account);
    /// <summary>The start of the recorded day before <see cref="lastStart"/>.</summary>
    static readonly Stored<DateTime> previousStart = new("FormerDayBegin", default, StorageScope.Account);

    /// <summary>Stores when today began. Call it when something available once a day is used.</summary>
    public static void Record(DateTime now)
    {
        var start = GetStart(now);
        if (start == lastStart.Value) return;
        if (start > lastStart.Value) previousStart.Value = lastStart.Value;
        lastStart.Value = start;
    }

    /// <summary>Returns how many days have begun since something was done. int.MaxValue if it was never done, -1 if the date is after
    /// today.</summary>
    public static int DaysSince(DateTime doneDate, DateTime now)
    {
        if (doneDate == default) return int.MaxValue;
        if (doneDate >= GetEnd(now)) return -1;
        // Add an hour, because a day has only 23 hours when the clocks go forward.
        return doneDate >= GetStart(now) ? 0 : Math.Max(1, (int)(GetStart(now) - GetStart(doneDate) + TimeSpan.FromHours(1)).TotalDays);
    }

    /// <summary>Returns the beginning of the day that contains this time.</summary>
    public static DateTime GetStart(DateTime time)
    {
        // The last recorded day can be after this time, for example if a wrong clock has recorded a future day.
        var knownStart = lastStart.Value <= time ? lastStart.Value : previousStart.Value;
        if (knownStart == default || knownStart > time) return GetMidnight(time);
        var next = GetNextStart(knownStart);
        return time < next ? knownStart : Max(next, GetMidnight(time));
    }

    /// <summary>Returns the end of the day that contains this time.</summary>
    public static DateTime GetEnd(DateTime time) => GetNextStart(GetStart(time));

    /// <summary>Formats a time like "23:04:05". It can exceed 24 hours.</summary>
    public static string FormatCountdown(TimeSpan remaining) => $"{(int)remaining.TotalHours:00}:{remaining:mm\\:ss}";

    /// <summary>Formats a time like "04:05", or "01:04:05" from an hour on.</summary>
    public static string FormatShortCountdown(TimeSpan remaining) => remaining.TotalHours < 1 ? $"{remaining:mm\\:ss}" : FormatCountdown(remaining);

    static DateTime GetNextStart(DateTime start) => Max(GetMidnight(start, daysLater: 1), start + minLength);

    static DateTime Max(DateTime first, DateTime second) => first > second ? first : second;

    static DateTime GetMidnight(DateTime time, int daysLater = 0)
    {
        var zone = Game.Current.Time.LocalTimeZone;
        var midnight = TimeZoneInfo.ConvertTimeFromUtc(time, zone).Date.AddDays(daysLater);
        return DateTime.SpecifyKind(midnight - zone.GetUtcOffset(midnight), DateTimeKind.Utc);
    }
}
