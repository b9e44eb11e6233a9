using Trillium.Engine;

namespace Trillium.Screens;

/// <summary>Things that players get to know at some level, such as an event or the teams. Each is announced once, at the end of the level
/// that brought it, and then leads home.</summary>
public sealed class FeatureReason
{
    readonly List<(string Key, Func<bool> IsReady)> features = [];

    public static FeatureReason I => Game.Current.Get(() => new FeatureReason());

    /// <param name="announceKey">Where it is written down that it was announced.</param>
    public void Add(string announceKey, Func<bool> isReady) => features.Add((announceKey, isReady));

    /// <summary>Announces the first that is ready and new; false when there is none.</summary>
    public bool Announce()
    {
        foreach (var (key, isReady) in features)
        {
            if (Preferences.I.Get(key, 0) == 1 || !isReady()) continue;
            Preferences.I.Set(key, 1);
            return true;
        }
        return false;
    }
}
