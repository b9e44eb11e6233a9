using System.Text.Json;
using System.Text.Json.Serialization;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>The list of the events that there are. A setting that cannot be used hides what it stands for, and nothing else.</summary>
public sealed record GameEventConfig(JsonElement[] Events)
{
    const string ParameterKey = "GameEvent";

    /// <summary>All that is configured for one event, in the order of the list.</summary>
    /// <param name="id">The event's <see cref="GameEventInfo.Id"/>.</param>
    /// <param name="json">Lists the event's own settings.</param>
    public static T[] FetchEvents<T>(string id, JsonSerializerContext json) where T : DefaultEventConfig =>
        [.. (ConfigLoader.Read<GameEventConfig>(ParameterKey, EventsJson.Default)?.Events ?? [])
            .Select(entry => ConfigLoader.Parse<GameEventData>(entry.GetRawText(), ParameterKey, EventsJson.Default)).OfType<GameEventData>()
            .Where(entry => entry.Type == id).Select(entry => Fetch<T>(entry, json)).OfType<T>()];

    static T? Fetch<T>(GameEventData entry, JsonSerializerContext json) where T : DefaultEventConfig
    {
        if (string.IsNullOrEmpty(entry.Key) || ConfigLoader.Read<T>(entry.Key, json) is not { } config) return null;
        config.Key = entry.Key;
        if (config.IsValid) return config;
        Log.Warn($"EventConfig {config.Key}: {config.Fault}.");
        return null;
    }
}
