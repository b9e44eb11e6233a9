using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Logs how long each full-screen ad was shown, and which videos were closed before their end.</summary>
public sealed class LocalAdQuality(IAdNetwork network, IAnalytics analytics) : IAdQuality
{
    readonly TimeProvider clock = Game.Current.Time;
    long displayedAt;
    bool isCompleted;

    public void Initialise(string key, Action<bool> onInitialised)
    {
        network.AdEventRaised += OnAdEvent;
        Callback.Post(onInitialised, true);
    }

    public void SetUser(string id) { }

    void OnAdEvent(AdFormat format, AdEvent adEvent, AdInfo ad)
    {
        switch (adEvent)
        {
            // Only rewarded videos can count as closed early.
            case AdEvent.Displayed: (displayedAt, isCompleted) = (clock.GetTimestamp(), format != AdFormat.Rewarded); break;
            case AdEvent.RewardReceived: isCompleted = true; break;
            case AdEvent.Hidden:
                analytics.Log("ad_quality", ("ad_format", $"{format}"), ("location", ad.Placement),
                    ("seconds", Math.Round(clock.GetElapsedTime(displayedAt).TotalSeconds, 1)), ("closed_early", !isCompleted));
                break;
        }
    }
}
