using System.Text.Json.Nodes;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Settings of the seasons in which the game has special art and music. If several seasons overlap, the first one applies.</summary>
public sealed record SpecialThemeConfig(bool Enable, params SpecialThemeSeason[] Themes)
{
    public static readonly SpecialThemeConfig Default = new(true, new("Christmas", 12, 15, 1, 6), new("Easter", 3, 20, 4, 25));

    /// <summary>Parses { "enable": true, "themes": [{ "name": "Christmas", "start_date": "2024-12-15", "end_date": "2025-01-06" }] }. Ignores the
    /// years. Returns the default seasons if the text is empty or invalid.</summary>
    public static SpecialThemeConfig Parse(string json) => ConfigLoader.Load(json, "SpecialTheme", Default, node =>
        new(ConfigLoader.ParseFlag(node["enable"]) ?? true, [.. (node["themes"]?.AsArray() ?? []).OfType<JsonNode>().Select(ParseSeason)]));

    static SpecialThemeSeason ParseSeason(JsonNode node)
    {
        var (start, end) = (ParseDate(node["start_date"]), ParseDate(node["end_date"]));
        return new((string?)node["name"] ?? "", start.Month, start.Day, end.Month, end.Day);
    }

    static DateTime ParseDate(JsonNode? text) => ConfigLoader.ConvertDateTime((string?)text, default) is var date && date != default
        ? date : throw new FormatException($"\"{text}\" is no date");
}
