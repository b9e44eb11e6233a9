using System.Globalization;
using System.Text.Json.Nodes;
using Trillium.Ports;

namespace Trillium.SpecialWeek;

/// <summary>One week of a feast: a chest a day, and before each chest three games.</summary>
/// <param name="StartDate">Its first midnight, in the player's own time.</param>
public sealed record SpecialWeekMasterData(SpecialWeekType Type, DateTime StartDate)
{
    public const int GamesPerLevel = 3;

    const string DateFormat = "M/d/yyyy";

    /// <summary>As good as for ever, and yet a date can be reckoned from it.</summary>
    const int MostDays = 10_000;

    public int Days { get; init; } = 10;

    /// <summary>The player's level from which it may be played, counted from 1.</summary>
    public int RequiredLevel { get; init; } = 5;

    public string StartDateString => StartDate.ToString(DateFormat, CultureInfo.InvariantCulture);

    /// <summary>Reads { "special_week": "xmas", "start_date": "12/18/2026", "days": 10, "required_level": 5 }. Null, and a line in the log, for what
    /// makes no sense.</summary>
    /// <param name="arrived">A feast that did not come with the game; null as long as it has not come.</param>
    public static SpecialWeekMasterData? Read(string json, SpecialWeekType? arrived = null) =>
        ConfigLoader.Load<SpecialWeekMasterData?>(json, null, node =>
    {
        var (name, date) = ((string?)node["special_week"], (string?)node["start_date"]);
        if (Find(name, arrived) is not { } type)
            return arrived is null && node["file"] is not null ? null : throw new FormatException($"there is no feast \"{name}\"");
        if (!DateTime.TryParseExact(date, DateFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var start))
            throw new FormatException($"\"{date}\" is no start_date such as 12/18/2026");
        return new(type, start) { Days = Math.Clamp(Number(node["days"], 10), 0, MostDays), RequiredLevel = Number(node["required_level"], 5) };
    });

    /// <summary>Where the feast comes from: "file": "https://..." beside its name. Empty for those of the game.</summary>
    public static string LocationIn(string json) => ConfigLoader.Load(json, "", node => (string?)node["file"] ?? "");

    public bool IsOpening(DateTime now) => StartDate <= now && GetTimeLeft(now) > TimeSpan.Zero;

    public TimeSpan GetTimeLeft(DateTime now) => StartDate.AddDays(Days) - now;

    /// <summary>The last game that can be played today, counted from 0; who comes late may catch up.</summary>
    public int HighestLevelUnlockedToDay(DateTime now) =>
        GamesPerLevel * Math.Min((now - StartDate).Days + 1, SpecialWeekChest.All.Count) - 1;

    static SpecialWeekType? Find(string? name, SpecialWeekType? arrived) =>
        SpecialWeekType.Convert(name) ?? (arrived?.OriginName.Equals(name, StringComparison.OrdinalIgnoreCase) == true ? arrived : null);

    static int Number(JsonNode? value, int otherwise) => value is null ? otherwise
        : int.TryParse(value.ToString(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
