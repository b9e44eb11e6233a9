using System.Text.Json;
using System.Text.Json.Serialization;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>The setting that lists the live events. An invalid text keeps the last valid list; an empty text removes it.</summary>
public sealed record GameEventConfig([property: JsonRequired] JsonElement[] Events)
{
    /// <summary>Returns the valid configurations of one event, in the order of the list. Does not fetch new settings.</summary>
    /// <param name="id">The event's <see cref="GameEventInfo.Id"/>.</param>
    /// <param name="jsonContext">Serializer context that contains <typeparamref name="T"/>.</param>
    public static T[] FetchEvents<T>(string id, JsonSerializerContext jsonContext) where T : DefaultEventConfig =>
        [.. ReadList().Where(entry => entry.Type == id).Select(entry => ReadEventConfig<T>(entry.Key, jsonContext)).OfType<T>()];

    /// <summary>Logs the entries of the list that belong to no event.</summary>
    /// <param name="ids">The <see cref="GameEventInfo.Id"/> of all events.</param>
    public static void WarnUnknownTypes(IReadOnlyCollection<string> ids)
    {
        foreach (var type in ReadList().Select(entry => entry.Type).Where(type => !ids.Contains(type) && type != SampleEvent.Id))
            FirebaseRemoteConfigMgr.WarnIgnored(FirebaseRemoteConfigMgr.GameEvent, $"there is no type \"{type}\", only {string.Join(", ", ids)}");
    }

    static IEnumerable<GameEventData> ReadList() =>
        (ReadLastValid<GameEventConfig>(FirebaseRemoteConfigMgr.GameEvent, EventsJson.Default, _ => null)?.Events ?? [])
            .Select(entry => ConfigLoader.Parse<GameEventData>(entry.GetRawText(), FirebaseRemoteConfigMgr.GameEvent, EventsJson.Default))
            .OfType<GameEventData>();

    static T? ReadEventConfig<T>(string key, JsonSerializerContext context) where T : DefaultEventConfig
    {
        if (Game.Current.Find<IRemoteConfiguration>()?.Get(key) is null)
            FirebaseRemoteConfigMgr.WarnIgnored(FirebaseRemoteConfigMgr.GameEvent, $"it lists \"{key}\", but there is no setting of that name");
        // A disabled event needs no other settings.
        if (ReadLastValid<T>(key, context, config => config.Enable ? config.ValidationError : null) is not { } config) return null;
        config.Key = key;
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
            FirebaseRemoteConfigMgr.WarnIgnored(key, error);
            return null;
        }
    }
}
