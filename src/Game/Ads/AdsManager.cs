using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>The game's one entry for ads. Screens name the place they ask from.</summary>
public sealed class AdsManager : IAds
{
    const string RewardedUnit = "rewarded";

    IAdNetwork? network;
    Action<bool>? callback;
    bool isEarned;

    public static AdsManager I => Game.Current.Get(() => new AdsManager());

    /// <summary>Starts the network. Until it is called, and until a first video has loaded, there are none.</summary>
    public void Init()
    {
        if (network is not null) return;
        network = Game.Current.Get<IAdNetwork>();
        network.Happened += OnHappened;
        network.Initialise("", () => network.Load(AdFormat.Rewarded, RewardedUnit));
    }

    public bool IsAdsRemoved() => GameData.IsRemovedAds();
    public bool IsInterstitialAvailable() => false;
    /// <summary>Cheap enough to ask in every frame: video buttons follow it.</summary>
    public bool IsRewardAvailable() => network is not null && network.IsReady(AdFormat.Rewarded, RewardedUnit);
    /// <summary>From the request to the answer.</summary>
    public bool IsRewardShowing() => callback is not null;

    /// <summary>Always answers once: whether an ad was shown.</summary>
    public void ShowInterstitial(Action<bool> callback, string reason) => callback(false);

    /// <summary>Answers once, in a later frame, also when whoever asked has gone: true for a video watched to its end,
    /// false for one that was closed early, that failed, or that there never was.</summary>
    public void ShowRewardVideo(Action<bool> callback, string reason)
    {
        if (IsRewardShowing() || !IsRewardAvailable())
        {
            Game.Current.Post(() => callback(false));
            return;
        }
        (this.callback, isEarned) = (callback, false);
        GameEventLog.SessionFlag = false;
        InterstitialTimer.I.Restart();
        Sounds.I.Mixer.Paused = true;
        network!.Show(AdFormat.Rewarded, RewardedUnit, reason);
    }

    public void ShowBannerOnEnter() { }
    public void ShowBanner() { }
    public void HideBanner() { }

    public void PurchaseRemoveAds() => GameData.SetRemoveAds();

    void OnHappened(AdFormat format, AdEvent what, AdInfo info)
    {
        if (format != AdFormat.Rewarded) return;
        if (what == AdEvent.RewardReceived) isEarned = true;
        if (what is not (AdEvent.Hidden or AdEvent.DisplayFailed)) return;

        Sounds.I.Mixer.Paused = false;
        network!.Load(AdFormat.Rewarded, RewardedUnit);
        // Out of its field first, for it may ask for the next video.
        var answer = callback;
        callback = null;
        answer?.Invoke(isEarned);
    }
}
