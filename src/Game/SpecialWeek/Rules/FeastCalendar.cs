namespace Trillium.SpecialWeek;

/// <summary>When the feasts are, year after year.</summary>
public static class FeastCalendar
{
    /// <summary>The week that is on; null between the feasts.</summary>
    public static SpecialWeekMasterData? Find(DateTime now) =>
        // That of the new year runs on from December.
        SpecialWeekType.All.SelectMany(type => new[] { now.Year - 1, now.Year }.Select(year => new SpecialWeekMasterData(type, type.FirstDay(year))))
            .FirstOrDefault(week => week.IsOpening(now));

    /// <summary>The fourth Thursday of November.</summary>
    public static DateTime Thanksgiving(int year)
    {
        var first = new DateTime(year, 11, 1);
        return first.AddDays((DayOfWeek.Thursday - first.DayOfWeek + 7) % 7 + 21);
    }

    /// <summary>The first Sunday after the full moon of spring, as the Gregorian calendar reckons it.</summary>
    public static DateTime EasterSunday(int year)
    {
        var (century, golden) = (year / 100, year % 19);
        var moon = (century - century / 4 - (8 * century + 13) / 25 + 19 * golden + 15) % 30;
        moon -= moon / 28 * (1 - 29 / (moon + 1) * ((21 - golden) / 11));
        var weekday = (year + year / 4 + moon + 2 - century + century / 4) % 7;
        return new DateTime(year, 3, 28).AddDays(moon - weekday);
    }
}
