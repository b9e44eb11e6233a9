using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Settings that can change without a new version of the game. Despite the name, they come from local files, through
/// <see cref="IRemoteConfiguration"/>. Defaults apply to missing and invalid ones.</summary>
public static partial class FirebaseRemoteConfigMgr
{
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

    /// <summary>Logs that an invalid setting is ignored, once for each setting.</summary>
    public static void WarnIgnored(string key, string reason)
    {
        if (State.IgnoredSettings.Add(key)) Log.Warn($"Ignored the invalid setting {key}: {reason}.");
    }

    static void Finish(bool succeeded)
    {
        if (IsFinished) return;
        if (!succeeded) Log.Warn("Load Config Failed.");
        State.IsFinished = true;
        foreach (var listener in State.Listeners.ToArray()) SafeCall.Try("A listener to the settings", listener);
        State.Listeners.Clear();
    }

    sealed class FetchState
    {
        public readonly List<Action> Listeners = [];
        public readonly HashSet<string> IgnoredSettings = [];
        public bool IsFinished;
    }
}
