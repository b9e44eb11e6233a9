using System.Text.Json;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>The list of the events that there are. A setting that cannot be used hides what it stands for, and nothing else.</summary>
public sealed record GameEventConfig(JsonElement[] Events)
{
    const string ParameterKey = "GameEvent";

    /// <summary>All that is configured for one event, in the order of the list.</summary>
    /// <param name="id">The event's <see cref="GameEventInfo.Id"/>.</param>
    public static T[] FetchEvents<T>(string id) where T : DefaultEventConfig =>
        [.. (ConfigLoader.Read<GameEventConfig>(ParameterKey)?.Events ?? [])
            .Select(entry => ConfigLoader.Parse<GameEventData>(entry.GetRawText(), ParameterKey)).OfType<GameEventData>()
            .Where(entry => entry.Type == id).Select(Fetch<T>).OfType<T>()];

    static T? Fetch<T>(GameEventData entry) where T : DefaultEventConfig
    {
        if (string.IsNullOrEmpty(entry.Key) || ConfigLoader.Read<T>(entry.Key) is not { } config) return null;
        config.Key = entry.Key;
        if (config.IsValid) return config;
        Log.Warn($"EventConfig {config.Key}: {config.Fault}.");
        return null;
    }
}
