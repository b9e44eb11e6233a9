using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Settings that change without a new version of the game. What stands here holds until they are fetched, and for every key
/// that nobody set or that makes no sense.</summary>
public static partial class FirebaseRemoteConfigMgr
{
    /// <summary>The fetch is over, well or badly: from now on the values stay as they are.</summary>
    public static bool IsFinish => ThisRun.IsFinish;

    /// <summary>Told once, when the fetch is over; a listener that comes later is told at once.</summary>
    public static event Action OnFetchedData
    {
        add
        {
            if (IsFinish) value();
            else ThisRun.Waiting.Add(value);
        }
        remove => ThisRun.Waiting.Remove(value);
    }

    static Run ThisRun => Game.Current.Get(() => new Run());

    /// <summary>The one fetch of a run.</summary>
    public static void Fetch()
    {
        if (Game.Current.Find<IRemoteConfiguration>() is { } source) source.Fetch(Finish);
        else Finish(isWhole: false);
    }

    /// <summary>Whoever wrote a setting hears once a run that it is left out.</summary>
    public static void LeaveOut(string key, string reason)
    {
        if (ThisRun.LeftOut.Add(key)) Log.Warn($"The setting {key} is left out: {reason}.");
    }

    static void Finish(bool isWhole)
    {
        if (IsFinish) return;
        if (!isWhole) Log.Warn("Load Config Failed.");
        ThisRun.IsFinish = true;
        foreach (var listener in ThisRun.Waiting.ToArray()) Guard.Try("Something that waited for the settings", listener);
        ThisRun.Waiting.Clear();
    }

    sealed class Run
    {
        public readonly List<Action> Waiting = [];
        public readonly HashSet<string> LeftOut = [];
        public bool IsFinish;
    }
}
