using System.Globalization;
using System.Text.Json.Nodes;
using Trillium.Ports;

namespace Trillium.SpecialWeek;

/// <summary>The dates and conditions of a feast such as Christmas.</summary>
/// <param name="StartDate">Midnight at the beginning of the first day, in local time.</param>
public sealed record SpecialWeekMasterData(SpecialWeekType Type, DateTime StartDate)
{
    /// <summary>Number of games on each day.</summary>
    public const int GamesPerLevel = 3;

    const string DateFormat = "M/d/yyyy";

    /// <summary>More days than any feast needs, but few enough to calculate the end date without an overflow.</summary>
    const int MaxDays = 10_000;

    public int Days { get; init; } = 10;

    /// <summary>The level that the player must have reached, counted from 1.</summary>
    public int RequiredLevel { get; init; } = 5;

    public TimeSpan TimeLeft => TimeServerManager.I.GetTimeUntil(EndDate);

    public string StartDateString => StartDate.ToString(DateFormat, CultureInfo.InvariantCulture);

    /// <summary>Parses { "special_week": "xmas", "start_date": "12/18/2026", "days": 10, "required_level": 5 }. Returns null if it is invalid, or if
    /// its feast is not downloaded yet.</summary>
    /// <param name="additionalFeast">The downloaded feast; null if there is none yet.</param>
    public static SpecialWeekMasterData? Read(string json, SpecialWeekType? additionalFeast = null) =>
        ConfigLoader.Load<SpecialWeekMasterData?>(json, "SpecialWeek", null, node =>
    {
        var (name, date) = ((string?)node["special_week"], (string?)node["start_date"]);
        if (Find(name, additionalFeast) is not { } type)
            return additionalFeast is null && node["file"] is not null ? null : throw new FormatException($"there is no feast \"{name}\"");
        if (!DateTime.TryParseExact(date, DateFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var start))
            throw new FormatException($"\"{date}\" is no start_date such as 12/18/2026");
        return new(type, start)
        {
            Days = Math.Clamp(ReadNumber(node["days"], 10), 0, MaxDays), RequiredLevel = ReadNumber(node["required_level"], 5),
        };
    });

    /// <summary>Returns the location of an additional feast, which the setting names as "file": "https://...". Empty for built-in feasts.</summary>
    public static string ReadLocation(string json) => ConfigLoader.Load(json, "SpecialWeek", "", node => (string?)node["file"] ?? "");

    /// <summary>Whether the feast has begun and not ended.</summary>
    public bool IsOpening(DateTime now) => StartDate <= now && now < EndDate;

    /// <summary>Returns the number of the last game that can be played today, counted from 0 over all days.</summary>
    public int HighestLevelUnlockedToDay(DateTime now) => GamesPerLevel * Math.Min((now - StartDate).Days + 1, SpecialWeekChest.All.Count) - 1;

    DateTime EndDate => StartDate.AddDays(Days);

    static SpecialWeekType? Find(string? name, SpecialWeekType? additionalFeast) =>
        SpecialWeekType.Convert(name)
            ?? (additionalFeast?.OriginName.Equals(name, StringComparison.OrdinalIgnoreCase) == true ? additionalFeast : null);

    /// <summary>Returns the default value only if the number is missing. A malformed number counts as 0.</summary>
    static int ReadNumber(JsonNode? value, int defaultValue) => value is null ? defaultValue
        : int.TryParse(value.ToString(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
