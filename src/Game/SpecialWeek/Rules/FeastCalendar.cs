namespace Trillium.SpecialWeek;

/// <summary>Calculates the dates of the feasts.</summary>
public static class FeastCalendar
{
    /// <summary>Returns the current week; null between feasts.</summary>
    public static SpecialWeekMasterData? Find(DateTime now) =>
        // The New Year week begins in December, so include the feasts of the previous year.
        SpecialWeekType.All.SelectMany(type => new[] { now.Year - 1, now.Year }.Select(year => new SpecialWeekMasterData(type, type.FirstDay(year))))
            .FirstOrDefault(week => week.IsOpening(now));

    /// <summary>The fourth Thursday of November.</summary>
    public static DateTime GetThanksgiving(int year)
    {
        var first = new DateTime(year, 11, 1);
        return first.AddDays((DayOfWeek.Thursday - first.DayOfWeek + 7) % 7 + 21);
    }

    /// <summary>The first Sunday after the first full moon of spring in the Gregorian calendar.</summary>
    public static DateTime EasterSunday(int year)
    {
        var (century, golden) = (year / 100, year % 19);
        var moon = (century - century / 4 - (8 * century + 13) / 25 + 19 * golden + 15) % 30;
        moon -= moon / 28 * (1 - 29 / (moon + 1) * ((21 - golden) / 11));
        var weekday = (year + year / 4 + moon + 2 - century + century / 4) % 7;
        return new DateTime(year, 3, 28).AddDays(moon - weekday);
    }
}
