using System.Globalization;
using Trillium.Ports;

namespace Trillium.SpecialWeek;

/// <summary>The dates and conditions of a feast such as Christmas.</summary>
/// <param name="StartDate">Midnight at the beginning of the first day, in local time.</param>
public sealed record SpecialWeekMasterData(SpecialWeekType Type, DateTime StartDate)
{
    /// <summary>Number of games on each day.</summary>
    public const int GamesPerLevel = 3;

    const string SettingName = "SpecialWeek", DateFormat = "M/d/yyyy";

    /// <summary>More days than any feast needs, but few enough to calculate the end date without an overflow.</summary>
    const int MaxDays = 10_000;

    const int DefaultDays = 10, DefaultRequiredLevel = 5;

    public int Days { get; init; } = DefaultDays;

    /// <summary>The level that the player must have reached, counted from 1.</summary>
    public int RequiredLevel { get; init; } = DefaultRequiredLevel;

    public TimeSpan TimeLeft => TimeServerManager.I.GetTimeUntil(EndDate);

    public string StartDateString => StartDate.ToString(DateFormat, CultureInfo.InvariantCulture);

    /// <summary>Parses { "special_week": "xmas", "start_date": "12/18/2026", "days": 10, "required_level": 5 }. Returns null if it is invalid, or if
    /// its feast is not downloaded yet.</summary>
    /// <param name="findFeast">Returns the additional feast that was downloaded from a location; null if there is none.</param>
    public static SpecialWeekMasterData? Read(string json, Func<string, SpecialWeekType?> findFeast) =>
        ConfigLoader.Load<SpecialWeekMasterData?>(json, SettingName, null, node =>
    {
        ConfigLoader.WarnUnknown(SettingName, node, "special_week", "start_date", "days", "required_level", "file");
        var (name, date, location) = ((string?)node["special_week"], (string?)node["start_date"], (string?)node["file"]);
        if (!DateTime.TryParseExact(date, DateFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var start))
            throw new FormatException($"\"{date}\" is no start_date such as 12/18/2026");
        var (days, requiredLevel) =
            (ConfigLoader.ReadNumber(node, "days", DefaultDays), ConfigLoader.ReadNumber(node, "required_level", DefaultRequiredLevel));
        if (SpecialWeekType.Convert(name) is not { } type)
        {
            if (location is null)
                throw new FormatException($"there is no feast \"{name}\", only {string.Join(", ", SpecialWeekType.All.Select(feast => feast.OriginName))}");
            if (findFeast(location) is not { } additionalFeast) return null;
            if (!additionalFeast.OriginName.Equals(name, StringComparison.OrdinalIgnoreCase))
                throw new FormatException($"its special_week is \"{name}\", but that in the file is \"{additionalFeast.OriginName}\"");
            type = additionalFeast;
        }
        else if (location is not null)
        {
            FirebaseRemoteConfigMgr.WarnOnce(
                $"Ignored \"file\" in the setting {SettingName}: \"{name}\" is a feast of the game. Write the special_week of the file instead.");
        }
        return new(type, start) { Days = Math.Clamp(days, 0, MaxDays), RequiredLevel = requiredLevel };
    });

    /// <summary>Returns the location of an additional feast, which the setting names as "file": "https://...". Empty for built-in feasts.</summary>
    public static string ReadLocation(string json) => ConfigLoader.Load(json, SettingName, "", node => (string?)node["file"] ?? "");

    /// <summary>Whether the feast has begun and not ended.</summary>
    public bool IsOpening(DateTime now) => StartDate <= now && now < EndDate;

    /// <summary>Returns the number of the last game that can be played today, counted from 0 over all days.</summary>
    public int HighestLevelUnlockedToDay(DateTime now) => GamesPerLevel * Math.Min((now - StartDate).Days + 1, SpecialWeekChest.All.Count) - 1;

    DateTime EndDate => StartDate.AddDays(Days);
}
