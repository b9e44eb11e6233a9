using System.Reflection;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Settings that can change without a new version of the game. Despite the name, they come from local files, through
/// <see cref="IRemoteConfiguration"/>. Defaults apply to missing and invalid ones.</summary>
public static partial class FirebaseRemoteConfigMgr
{
    /// <summary>Settings that do nothing unless all of the others are set, too.</summary>
    static readonly (string Key, string[] Others)[] requirements =
    [
        ("ForceUpdate", ["LatestVersion", "StorePage"]), ("LatestVersion", ["ForceUpdate", "StorePage"]),
        ("FakeRating", ["SupportAddress", "StorePage"]), ("SupportAddress", ["FakeRating", "StorePage"]),
    ];

    /// <summary>Whether the fetch has ended, successfully or not.</summary>
    public static bool IsFinished => State.IsFinished;

    /// <summary>Raised once when the fetch has ended, successfully or not. A handler added later is called immediately.</summary>
    public static event Action OnFetchedData
    {
        add
        {
            if (IsFinished) value();
            else State.Listeners.Add(value);
        }
        remove => State.Listeners.Remove(value);
    }

    static FetchState State => Game.Current.Get(() => new FetchState());

    public static void Fetch()
    {
        if (Game.Current.Find<IRemoteConfiguration>() is { } source) source.Fetch(Finish);
        else Finish(succeeded: false);
    }

    /// <summary>Logs that an invalid setting is ignored.</summary>
    public static void WarnIgnored(string key, string reason) => WarnOnce($"Ignored the invalid setting {key}: {reason.TrimEnd('.')}.");

    /// <summary>Logs that a file or a setting contains the same name more than once.</summary>
    public static void WarnRepeated(string name, string place) =>
        WarnOnce($"\"{name}\" is more than once in {place}: only the last one counts. Merge them.");

    /// <summary>Logs a warning about the settings, unless the same was logged before: settings are read repeatedly.</summary>
    public static void WarnOnce(string message)
    {
        if (State.Warnings.Add(message)) Log.Warn(message);
    }

    static void Finish(bool succeeded)
    {
        if (IsFinished) return;
        if (!succeeded) Log.Info("Load Config Failed.");
        State.IsFinished = true;
        foreach (var listener in State.Listeners.ToArray()) SafeCall.Try("A listener to the settings", listener);
        State.Listeners.Clear();
        if (Game.Current.Find<IRemoteConfiguration>() is { } source) SafeCall.Try("The check of the settings", () => LogMistakes(source));
    }

    /// <summary>Logs invalid, unknown and useless settings at the start, because many of them are read much later.</summary>
    static void LogMistakes(IRemoteConfiguration source)
    {
        var type = typeof(FirebaseRemoteConfigMgr);
        foreach (var property in type.GetProperties(BindingFlags.Public | BindingFlags.Static)) property.GetValue(null);
        State.KnownKeys.UnionWith(type.GetFields(BindingFlags.Public | BindingFlags.Static).Select(name => (string)name.GetRawConstantValue()!));
        // A player's list may leave out events that should not go on.
        var events = string.Concat(source.GetAll(GameEvent));
        foreach (var key in source.Keys.Where(key => !State.KnownKeys.Contains(key) && !events.Contains($"\"{key}\"", StringComparison.OrdinalIgnoreCase)))
            WarnOnce($"Ignored the unknown setting {key}: the game has none of this name, and {GameEvent} lists no event with this key.");
        foreach (var (key, others) in requirements)
            if (IsSet(key) && !Array.TrueForAll(others, IsSet)) WarnOnce($"The setting {key} does nothing without {string.Join(" and ", others)}.");

        static bool IsSet(string key) => GetText(key) is not ("" or "0" or "false");
    }

    sealed class FetchState
    {
        public readonly List<Action> Listeners = [];
        public readonly HashSet<string> Warnings = [], KnownKeys = new(StringComparer.OrdinalIgnoreCase);
        public bool IsFinished;
    }
}
