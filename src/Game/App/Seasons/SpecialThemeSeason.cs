namespace Trillium.App;

/// <summary>The dates of a season, which are the same each year. The last day is included.</summary>
/// <param name="Name">Name of the season. <see cref="SpecialThemeData.All"/> contains its art under this name, if there is any.</param>
public sealed record SpecialThemeSeason(string Name, int StartMonth, int StartDay, int EndMonth, int EndDay)
{
    /// <summary>Returns whether a date is within the season, which may extend into the next year.</summary>
    public bool Contains(DateTime date)
    {
        var (start, day, end) = ((StartMonth, StartDay), (date.Month, date.Day), (EndMonth, EndDay));
        return start.CompareTo(end) <= 0
            ? start.CompareTo(day) <= 0 && day.CompareTo(end) <= 0
            : start.CompareTo(day) <= 0 || day.CompareTo(end) <= 0;
    }

    /// <summary>Returns the first day of the season that contains this date, or else of the previous one.</summary>
    public DateTime GetStart(DateTime date)
    {
        var year = (date.Month, date.Day).CompareTo((StartMonth, StartDay)) >= 0 ? date.Year : date.Year - 1;
        return new(year, StartMonth, Math.Min(StartDay, DateTime.DaysInMonth(year, StartMonth)));
    }

    /// <summary>Returns the midnight after the last day of the season that contains this date.</summary>
    public DateTime GetEnd(DateTime dateInSeason)
    {
        var year = (dateInSeason.Month, dateInSeason.Day).CompareTo((EndMonth, EndDay)) <= 0 ? dateInSeason.Year : dateInSeason.Year + 1;
        return new DateTime(year, EndMonth, Math.Min(EndDay, DateTime.DaysInMonth(year, EndMonth))).AddDays(1);
    }
}
