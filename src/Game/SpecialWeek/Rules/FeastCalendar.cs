namespace Trillium.SpecialWeek;

/// <summary>Finds the current feast, and calculates the dates of Easter and Thanksgiving.</summary>
public static class FeastCalendar
{
    /// <summary>Returns the feast that takes place now, regardless of the settings; null if there is none.</summary>
    public static SpecialWeekMasterData? Find(DateTime now) => GetRecentFeasts(now).FirstOrDefault(week => week.IsOpening(now));

    /// <summary>Returns the feasts of this year and the previous one: the New Year feast begins in December.</summary>
    public static IEnumerable<SpecialWeekMasterData> GetRecentFeasts(DateTime now) =>
        SpecialWeekType.All.SelectMany(type => new[] { now.Year - 1, now.Year }.Select(year => new SpecialWeekMasterData(type, type.FirstDay(year))));

    /// <summary>Returns the fourth Thursday of November.</summary>
    public static DateTime GetThanksgiving(int year)
    {
        var firstOfNovember = new DateTime(year, 11, 1);
        return firstOfNovember.AddDays((DayOfWeek.Thursday - firstOfNovember.DayOfWeek + 7) % 7 + 21);
    }

    /// <summary>Calculates Easter Sunday in the Gregorian calendar.</summary>
    public static DateTime GetEasterSunday(int year)
    {
        var (century, yearInMoonCycle) = (year / 100, year % 19);
        var daysToFullMoon = (century - century / 4 - (8 * century + 13) / 25 + 19 * yearInMoonCycle + 15) % 30;
        daysToFullMoon -= daysToFullMoon / 28 * (1 - 29 / (daysToFullMoon + 1) * ((21 - yearInMoonCycle) / 11));
        var fullMoonWeekday = (year + year / 4 + daysToFullMoon + 2 - century + century / 4) % 7;
        return new DateTime(year, 3, 28).AddDays(daysToFullMoon - fullMoonWeekday);
    }
}
