using System.Text.Json;
using System.Text.Json.Serialization;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>The list of the events that there are. Where a setting cannot be used, the last good one of that name holds; only an empty text
/// takes away what it stands for.</summary>
public sealed record GameEventConfig(JsonElement[] Events)
{
    /// <summary>All that is configured for one event, in the order of the list.</summary>
    /// <param name="id">The event's <see cref="GameEventInfo.Id"/>.</param>
    /// <param name="json">Lists the event's own settings.</param>
    public static T[] FetchEvents<T>(string id, JsonSerializerContext json) where T : DefaultEventConfig =>
        [.. (Read<GameEventConfig>(FirebaseRemoteConfigMgr.GameEvent, EventsJson.Default, _ => null)?.Events ?? [])
            .Select(entry => ConfigLoader.Parse<GameEventData>(entry.GetRawText(), FirebaseRemoteConfigMgr.GameEvent, EventsJson.Default))
            .OfType<GameEventData>()
            .Where(entry => entry.Type == id).Select(entry => Fetch<T>(entry, json)).OfType<T>()];

    static T? Fetch<T>(GameEventData entry, JsonSerializerContext json) where T : DefaultEventConfig
    {
        if (string.IsNullOrEmpty(entry.Key) || Read<T>(entry.Key, json, config => config.Fault) is not { } config) return null;
        config.Key = entry.Key;
        return config;
    }

    /// <param name="key">The setting's name.</param>
    /// <param name="json">Where its record is listed.</param>
    /// <param name="fault">Tells what is wrong with it; null when it can be used.</param>
    static T? Read<T>(string key, JsonSerializerContext json, Func<T, string?> fault) where T : class
    {
        var lastGood = new Stored<string>($"LastGood.{key}", "", Fate.Device);
        string[] texts = [.. Game.Current.Find<IRemoteConfiguration>()?.GetAll(key) ?? []];
        if (texts is [var text, ..] && (text.Length == 0 || Parse(text) is not null)) lastGood.Value = text;
        // Where there never was a good one, that holds of which the present one has taken the place.
        return lastGood.Exists ? Parse(lastGood.Value) : texts.Skip(1).Select(Parse).FirstOrDefault(config => config is not null);

        T? Parse(string text)
        {
            if (ConfigLoader.Parse<T>(text, key, json) is not { } config) return null;
            if (fault(config) is not { } reason) return config;
            Log.Warn($"EventConfig {key}: {reason}.");
            return null;
        }
    }
}
