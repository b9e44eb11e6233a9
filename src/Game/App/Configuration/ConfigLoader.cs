using System.Globalization;
using System.Text.Json.Nodes;
using Trillium.Engine;

namespace Trillium.App;

/// <summary>Reads the longer settings, and falls back on a given value wherever they make no sense.</summary>
public static class ConfigLoader
{
    static readonly string[] dateFormats = ["yyyy-MM-dd", "yyyy-MM-dd HH:mm:ss"];

    public static DateTime ConvertDateTime(string? text, DateTime otherwise) =>
        DateTime.TryParseExact(text, dateFormats, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? date : otherwise;

    public static T Load<T>(string json, T otherwise, Func<JsonNode, T> parse)
    {
        if (string.IsNullOrWhiteSpace(json)) return otherwise;
        try
        {
            return JsonNode.Parse(json) is { } node ? parse(node) : otherwise;
        }
        catch (Exception error)
        {
            Log.Warn($"A setting cannot be read: {error.Message}");
            return otherwise;
        }
    }
}
