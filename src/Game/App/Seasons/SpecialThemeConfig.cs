using System.Text.Json.Nodes;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Which seasons there are. Of those that overlap the first one counts.</summary>
public sealed record SpecialThemeConfig(bool Enable, params SpecialThemeSeason[] Themes)
{
    public static readonly SpecialThemeConfig Default = new(true, new("Christmas", 12, 15, 1, 6), new("Easter", 3, 20, 4, 25));

    /// <summary>Reads { "enable": true, "themes": [{ "name": "Christmas", "start_date": "2024-12-15", "end_date": "2025-01-06" }] };
    /// the years play no part. What makes no sense leaves the usual seasons.</summary>
    public static SpecialThemeConfig Parse(string json) => ConfigLoader.Load(json, Default, node =>
        new(ConfigLoader.Flag(node["enable"]) ?? true, [.. (node["themes"]?.AsArray() ?? []).OfType<JsonNode>().Select(ParseSeason)]));

    static SpecialThemeSeason ParseSeason(JsonNode node)
    {
        var (start, end) = (Date(node["start_date"]), Date(node["end_date"]));
        return new((string?)node["name"] ?? "", start.Month, start.Day, end.Month, end.Day);
    }

    static DateTime Date(JsonNode? text) => ConfigLoader.ConvertDateTime((string?)text, default) is var date && date != default
        ? date : throw new FormatException($"\"{text}\" is no date");
}
