using Trillium.Engine;

namespace Trillium.Screens;

/// <summary>Things that players get to know at some level, such as an event or the teams. Each is announced once, at the end of the level
/// that brought it, and then leads home.</summary>
public sealed class FeatureReason
{
    readonly List<(Stored<bool> IsAnnounced, Func<bool> IsReady)> features = [];

    public static FeatureReason I => Game.Current.Get(() => new FeatureReason());

    /// <param name="announceKey">Where it is written down that it was announced.</param>
    public void Add(string announceKey, Func<bool> isReady) => features.Add((new(announceKey, false, Fate.Device), isReady));

    /// <summary>Announces the first that is ready and new; false when there is none.</summary>
    public bool Announce()
    {
        foreach (var (isAnnounced, isReady) in features)
        {
            if (isAnnounced.Value || !isReady()) continue;
            isAnnounced.Value = true;
            return true;
        }
        return false;
    }
}
