namespace Trillium.App;

/// <summary>The days of a season, in every year alike; the last one belongs to it.</summary>
/// <param name="Name">That of its theme, too.</param>
public sealed record SpecialThemeSeason(string Name, int StartMonth, int StartDay, int EndMonth, int EndDay)
{
    /// <summary>A season may run over the turn of the year.</summary>
    public bool Holds(DateTime date)
    {
        var (start, today, end) = ((StartMonth, StartDay), (date.Month, date.Day), (EndMonth, EndDay));
        return start.CompareTo(end) <= 0
            ? start.CompareTo(today) <= 0 && today.CompareTo(end) <= 0
            : start.CompareTo(today) <= 0 || today.CompareTo(end) <= 0;
    }

    /// <summary>The midnight with which it ends, counted from a day within it.</summary>
    public DateTime EndAfter(DateTime date)
    {
        var year = (date.Month, date.Day).CompareTo((EndMonth, EndDay)) <= 0 ? date.Year : date.Year + 1;
        return new DateTime(year, EndMonth, Math.Min(EndDay, DateTime.DaysInMonth(year, EndMonth))).AddDays(1);
    }
}
