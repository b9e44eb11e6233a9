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
    public static T[] FetchEvents<T>(string id, JsonSerializerContext jsonContext) where T : DefaultEventConfig
    {
        T[] configs = [.. ReadList().Where(entry => entry.Type == id).Select(entry => ReadEventConfig<T>(entry.Key, jsonContext)).OfType<T>()];
        foreach (var (i, config) in configs.Index())
            if (Array.Find(configs, other => other.Encloses(config)) is { } enclosing)
                FirebaseRemoteConfigMgr.WarnOnce($"The event {config.Key} does not begin: {enclosing.Key} is of the same type, and its "
                    + $"players first finish their season. Let both begin on the same day, or set \"enable\" of {enclosing.Key} to false.");
            else if (configs.Skip(i + 1).FirstOrDefault(later => later.Covers(config)) is { } covering)
                FirebaseRemoteConfigMgr.WarnOnce($"The event {config.Key} does not begin: {covering.Key} is of the same type, runs all that time, and comes "
                    + $"after it in {FirebaseRemoteConfigMgr.GameEvent}. Move {config.Key} to the end of the list.");
        return configs;
    }

    /// <summary>Logs the entries of the list that belong to no event.</summary>
    /// <param name="ids">The <see cref="GameEventInfo.Id"/> of all events.</param>
    public static void WarnUnknownTypes(IReadOnlyCollection<string> ids)
    {
        // The settings of the game list the template for new events, which only testers see.
        foreach (var entry in ReadList().Where(entry => !ids.Contains(entry.Type) && entry is not { Key: "Sample", Type: SampleEvent.Id }))
            FirebaseRemoteConfigMgr.WarnIgnored(FirebaseRemoteConfigMgr.GameEvent,
                $"there is no type \"{entry.Type}\", only {string.Join(", ", ids)}");
    }

    static IEnumerable<GameEventData> ReadList() =>
        (ReadLastValid<GameEventConfig>(FirebaseRemoteConfigMgr.GameEvent, EventsJson.Default, _ => null)?.Events ?? [])
            .Select((entry, i) =>
                ConfigLoader.Parse<GameEventData>(entry.GetRawText(), $"{FirebaseRemoteConfigMgr.GameEvent}.events #{i + 1}", EventsJson.Default))
            .OfType<GameEventData>();

    static T? ReadEventConfig<T>(string key, JsonSerializerContext context) where T : DefaultEventConfig
    {
        // While the file with the list cannot be read, the last valid list applies.
        if (Game.Current.Find<IRemoteConfiguration>() is { } settings && settings.Get(FirebaseRemoteConfigMgr.GameEvent) is not null
            && settings.Get(key) is null)
            FirebaseRemoteConfigMgr.WarnIgnored(FirebaseRemoteConfigMgr.GameEvent, $"it lists \"{key}\", but there is no setting of that name");
        // A disabled event needs no other settings.
        if (ReadLastValid<T>(key, context, config => config.Enable ? config.ValidationError : null) is not { } config) return null;
        config.Key = key;
        return config;
    }

    static T? ReadLastValid<T>(string key, JsonSerializerContext jsonContext, Func<T, string?> validate) where T : class =>
        ConfigLoader.ReadLastValid(key, new($"LastGood.{key}", "", StorageScope.Device), jsonContext, validate);
}
