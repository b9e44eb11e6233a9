using System.Text.Json;
using Trillium.Engine;

namespace Trillium.Ads;

/// <summary>The setting that says how ads load. What it says is taken as a whole or not at all.</summary>
sealed record MultipleAdUnitConfigData
{
    static readonly MultipleAdUnitConfigData usual = new() { MinRam = 36, TimeOut = -1 };

    public AdUnitConfig Interstitial { get; init; } = AdUnitConfig.Off;
    public AdUnitConfig Rewarded { get; init; } = AdUnitConfig.Off;
    /// <summary>Gigabytes of memory below which a device keeps to the main ad units.</summary>
    public int MinRam { get; init; }
    /// <summary>Seconds after which the next ad unit is tried while one is still loading; below 1 they wait for each other.</summary>
    public int TimeOut { get; init; }
    public AdStrategy Strategy { get; init; } = AdStrategy.Waterfall;

    /// <summary>What the text says; the main units alone when it is missing or has any flaw.</summary>
    public static MultipleAdUnitConfigData Read(string json)
    {
        if (json.Length == 0) return usual;
        try
        {
            using var document = JsonDocument.Parse(json);
            return Read(document.RootElement);
        }
        catch (Exception error) when (error is JsonException or FormatException or InvalidOperationException)
        {
            Log.Warn($"MultipleAdUnits is left out: {error.Message}");
            return usual;
        }
    }

    static MultipleAdUnitConfigData Read(JsonElement all)
    {
        var units = Find(all, "default") is { ValueKind: not JsonValueKind.Null } found ? found : default(JsonElement?);
        return new()
        {
            Interstitial = units is null ? AdUnitConfig.Off : ReadUnits(units.Value, "inter"),
            Rewarded = units is null ? AdUnitConfig.Off : ReadUnits(units.Value, "rv"),
            MinRam = Count(all, "min_ram"),
            TimeOut = Find(all, "time_out")?.GetInt32() ?? 0,
            Strategy = Find(all, "strategy") is { } strategy ? ReadStrategy(strategy) : AdStrategy.Waterfall,
        };
    }

    static AdUnitConfig ReadUnits(JsonElement units, string format)
    {
        // The list has taken the place of this number, which still has to make sense.
        Count(units, $"{format}_ad_units");
        return new(Flag(units, $"{format}_enabled"), Texts(units, $"{format}_priority"));
    }

    static AdStrategy ReadStrategy(JsonElement strategy) => strategy.GetString()?.Trim().ToLowerInvariant() switch
    {
        "parallel" => AdStrategy.Parallel,
        "waterfall" => AdStrategy.Waterfall,
        _ => throw new FormatException($"{strategy} is no strategy"),
    };

    static int Count(JsonElement all, string key) => Find(all, key)?.GetInt32() switch
    {
        null => 0,
        < 0 => throw new FormatException($"{key} is below 0"),
        { } count => count,
    };

    static bool Flag(JsonElement all, string key) => Find(all, key) switch
    {
        null => false,
        { ValueKind: JsonValueKind.String } text => text.GetString()!.ToLowerInvariant() switch
        {
            "true" => true,
            "false" => false,
            _ => throw new FormatException($"{key} is no flag"),
        },
        { } flag => flag.GetBoolean(),
    };

    static string[] Texts(JsonElement all, string key) =>
        [.. Find(all, key)?.EnumerateArray().Select(text => text.GetString() ?? throw new FormatException($"{key} has a gap")) ?? []];

    static JsonElement? Find(JsonElement all, string key) => all.TryGetProperty(key, out var value) ? value : null;
}
