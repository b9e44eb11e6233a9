using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Notes how long each full-screen ad was looked at, and which films were left before their end.</summary>
public sealed class LocalAdQuality(IAdNetwork network, IAnalytics notes) : IAdQuality
{
    readonly TimeProvider clock = Game.Current.Time;
    long start;
    bool isWhole;

    public void Initialise(string key, Action<bool> initialised)
    {
        network.Happened += Watch;
        Port.Answer(initialised, true);
    }

    public void SetUser(string id) { }

    void Watch(AdFormat format, AdEvent what, AdInfo ad)
    {
        switch (what)
        {
            // Only a film can be left early.
            case AdEvent.Displayed: (start, isWhole) = (clock.GetTimestamp(), format != AdFormat.Rewarded); break;
            case AdEvent.RewardReceived: isWhole = true; break;
            case AdEvent.Hidden:
                notes.Log("ad_quality", ("ad_format", $"{format}"), ("location", ad.Placement),
                    ("seconds", Math.Round(clock.GetElapsedTime(start).TotalSeconds, 1)), ("closed_early", !isWhole));
                break;
        }
    }
}
