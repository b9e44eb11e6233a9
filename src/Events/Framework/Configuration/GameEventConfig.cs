using System.Text.Json;
using System.Text.Json.Serialization;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>List of live events in the remote settings. An invalid setting is replaced by its last valid value; an empty text removes it.</summary>
public sealed record GameEventConfig(JsonElement[] Events)
{
    /// <summary>Returns all configurations of one event, in the order of the list.</summary>
    /// <param name="id">The event's <see cref="GameEventInfo.Id"/>.</param>
    /// <param name="json">Serializer context that contains <typeparamref name="T"/>.</param>
    public static T[] FetchEvents<T>(string id, JsonSerializerContext json) where T : DefaultEventConfig =>
        [.. (Read<GameEventConfig>(FirebaseRemoteConfigMgr.GameEvent, EventsJson.Default, _ => null)?.Events ?? [])
            .Select(entry => ConfigLoader.Parse<GameEventData>(entry.GetRawText(), FirebaseRemoteConfigMgr.GameEvent, EventsJson.Default))
            .OfType<GameEventData>()
            .Where(entry => entry.Type == id).Select(entry => Fetch<T>(entry, json)).OfType<T>()];

    static T? Fetch<T>(GameEventData entry, JsonSerializerContext json) where T : DefaultEventConfig
    {
        if (string.IsNullOrEmpty(entry.Key) || Read<T>(entry.Key, json, config => config.ValidationError) is not { } config) return null;
        config.Key = entry.Key;
        return config;
    }

    /// <param name="key">The setting's name.</param>
    /// <param name="json">Serializer context that contains <typeparamref name="T"/>.</param>
    /// <param name="validate">Returns why the value is invalid; null if it is valid.</param>
    static T? Read<T>(string key, JsonSerializerContext json, Func<T, string?> validate) where T : class
    {
        var lastGood = new Stored<string>($"LastGood.{key}", "", StorageScope.Device);
        string[] values = [.. Game.Current.Find<IRemoteConfiguration>()?.GetAll(key) ?? []];
        if (values is [var text, ..] && (text.Length == 0 || Parse(text) is not null)) lastGood.Value = text;
        // If no value has ever been valid, use the first valid one among those that the current value overrides.
        return lastGood.Exists ? Parse(lastGood.Value) : values.Skip(1).Select(Parse).FirstOrDefault(config => config is not null);

        T? Parse(string text)
        {
            if (ConfigLoader.Parse<T>(text, key, json) is not { } config) return null;
            if (validate(config) is not { } error) return config;
            Log.Warn($"EventConfig {key}: {error}.");
            return null;
        }
    }
}
