using System.Text.Json.Nodes;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Settings of the seasons in which the game has special art and music. If several seasons overlap, the first one applies.</summary>
public sealed record SpecialThemeConfig(bool Enable, params SpecialThemeSeason[] Themes)
{
    const string SettingName = "SpecialTheme";

    public static readonly SpecialThemeConfig Default = new(true, new("Christmas", 12, 15, 1, 6), new("Easter", 3, 20, 4, 25));

    /// <summary>Parses { "enable": true, "themes": [{ "name": "Christmas", "start_date": "2024-12-15", "end_date": "2025-01-06" }] }. Ignores the
    /// years. Returns the default seasons if the text is empty or invalid.</summary>
    public static SpecialThemeConfig Parse(string json) => ConfigLoader.Load(json, SettingName, Default, node =>
    {
        ConfigLoader.WarnUnknown(SettingName, node, "enable", "themes");
        return new(ConfigLoader.ParseFlag(node["enable"]) ?? true, [.. (node["themes"]?.AsArray() ?? []).OfType<JsonNode>().Select(ParseSeason)]);
    });

    static SpecialThemeSeason ParseSeason(JsonNode node)
    {
        ConfigLoader.WarnUnknown($"{SettingName}.themes", node, "name", "start_date", "end_date");
        var (name, start, end) = ((string?)node["name"] ?? "", ParseDate(node, "start_date"), ParseDate(node, "end_date"));
        if (!SpecialThemeData.All.ContainsKey(name)) ConfigLoader.WarnUnknownName($"{SettingName}.themes", name, SpecialThemeData.All.Keys);
        return new(name, start.Month, start.Day, end.Month, end.Day);
    }

    static DateTime ParseDate(JsonNode season, string name) =>
        ConfigLoader.ConvertDateTime((string?)season[name], default) is var date && date != default ? date
        : throw new FormatException($"each season needs a {name} such as \"2026-12-15\", not \"{season[name]}\"");
}
