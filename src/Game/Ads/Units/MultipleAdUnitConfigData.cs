using System.Text.Json;
using Trillium.Engine;

namespace Trillium.Ads;

/// <summary>The setting that controls how ads load. If any part of it is invalid, all of it is ignored.</summary>
sealed record MultipleAdUnitConfigData
{
    static readonly MultipleAdUnitConfigData defaults = new() { MinRam = 36, TimeOut = -1 };

    public AdUnitConfig Interstitial { get; init; } = AdUnitConfig.MainOnly;
    public AdUnitConfig Rewarded { get; init; } = AdUnitConfig.MainOnly;
    /// <summary>In gigabytes. Devices with less memory only use the main ad units.</summary>
    public int MinRam { get; init; }
    /// <summary>Seconds to wait for an ad unit before the next one is asked. Below 1, there is no timeout.</summary>
    public int TimeOut { get; init; }
    public AdStrategy Strategy { get; init; } = AdStrategy.Waterfall;

    /// <summary>Returns the defaults if the setting is missing or invalid.</summary>
    public static MultipleAdUnitConfigData Read(string json)
    {
        if (json.Length == 0) return defaults;
        try
        {
            using var document = JsonDocument.Parse(json);
            return Read(document.RootElement);
        }
        catch (Exception error) when (error is JsonException or FormatException or InvalidOperationException)
        {
            Log.Warn($"Cannot read the setting MultipleAdUnits: {error.Message}");
            return defaults;
        }
    }

    static MultipleAdUnitConfigData Read(JsonElement settings)
    {
        var units = Find(settings, "default") is { ValueKind: not JsonValueKind.Null } found ? found : default(JsonElement?);
        return new()
        {
            Interstitial = units is null ? AdUnitConfig.MainOnly : ReadUnits(units.Value, "inter"),
            Rewarded = units is null ? AdUnitConfig.MainOnly : ReadUnits(units.Value, "rv"),
            MinRam = ReadCount(settings, "min_ram"),
            TimeOut = Find(settings, "time_out")?.GetInt32() ?? 0,
            Strategy = Find(settings, "strategy") is { } strategy ? ReadStrategy(strategy) : AdStrategy.Waterfall,
        };
    }

    static AdUnitConfig ReadUnits(JsonElement units, string prefix)
    {
        // This count is no longer used, but an invalid one still makes the whole setting invalid.
        ReadCount(units, $"{prefix}_ad_units");
        return new(ReadFlag(units, $"{prefix}_enabled"), ReadTexts(units, $"{prefix}_priority"));
    }

    static AdStrategy ReadStrategy(JsonElement strategy) => strategy.GetString()?.Trim().ToLowerInvariant() switch
    {
        "parallel" => AdStrategy.Parallel,
        "waterfall" => AdStrategy.Waterfall,
        _ => throw new FormatException($"{strategy} is not a strategy"),
    };

    static int ReadCount(JsonElement settings, string key) => Find(settings, key)?.GetInt32() switch
    {
        null => 0,
        < 0 => throw new FormatException($"{key} is below 0"),
        { } count => count,
    };

    static bool ReadFlag(JsonElement settings, string key) => Find(settings, key) switch
    {
        null => false,
        { ValueKind: JsonValueKind.String } text => text.GetString()!.ToLowerInvariant() switch
        {
            "true" => true,
            "false" => false,
            _ => throw new FormatException($"{key} is neither true nor false"),
        },
        { } flag => flag.GetBoolean(),
    };

    static string[] ReadTexts(JsonElement settings, string key) =>
        [.. Find(settings, key)?.EnumerateArray().Select(text => text.GetString() ?? throw new FormatException($"{key} contains null")) ?? []];

    static JsonElement? Find(JsonElement settings, string key) => settings.TryGetProperty(key, out var value) ? value : null;
}
