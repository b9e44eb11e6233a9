using System.Text.Json;
using System.Text.Json.Serialization;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>The setting that lists the live events. An invalid text keeps the last valid list; an empty text removes it.</summary>
public sealed record GameEventConfig(JsonElement[] Events)
{
    /// <summary>Returns the valid configurations of one event, in the order of the list. Does not fetch new settings.</summary>
    /// <param name="id">The event's <see cref="GameEventInfo.Id"/>.</param>
    /// <param name="jsonContext">Serializer context that contains <typeparamref name="T"/>.</param>
    public static T[] FetchEvents<T>(string id, JsonSerializerContext jsonContext) where T : DefaultEventConfig =>
        [.. (ReadLastValid<GameEventConfig>(FirebaseRemoteConfigMgr.GameEvent, EventsJson.Default, _ => null)?.Events ?? [])
            .Select(entry => ConfigLoader.Parse<GameEventData>(entry.GetRawText(), FirebaseRemoteConfigMgr.GameEvent, EventsJson.Default))
            .OfType<GameEventData>()
            .Where(entry => entry.Type == id).Select(entry => ReadEventConfig<T>(entry, jsonContext)).OfType<T>()];

    static T? ReadEventConfig<T>(GameEventData entry, JsonSerializerContext context) where T : DefaultEventConfig
    {
        if (string.IsNullOrEmpty(entry.Key) || ReadLastValid<T>(entry.Key, context, config => config.ValidationError) is not { } config) return null;
        config.Key = entry.Key;
        return config;
    }

    /// <param name="key">Name of the setting.</param>
    /// <param name="jsonContext">Serializer context that contains <typeparamref name="T"/>.</param>
    /// <param name="validate">Returns why the value is invalid; null if it is valid.</param>
    static T? ReadLastValid<T>(string key, JsonSerializerContext jsonContext, Func<T, string?> validate) where T : class
    {
        var lastValid = new Stored<string>($"LastGood.{key}", "", StorageScope.Device);
        string[] values = [.. Game.Current.Find<IRemoteConfiguration>()?.GetAll(key) ?? []];
        if (values is [var text, ..] && (text.Length == 0 || Parse(text) is not null)) lastValid.Value = text;
        // If the setting was never valid, use the first valid value among those that the current one overrides.
        return lastValid.Exists ? Parse(lastValid.Value) : values.Skip(1).Select(Parse).FirstOrDefault(config => config is not null);

        T? Parse(string text)
        {
            if (ConfigLoader.Parse<T>(text, key, jsonContext) is not { } config) return null;
            if (validate(config) is not { } error) return config;
            Log.Warn($"EventConfig {key}: {error}.");
            return null;
        }
    }
}
