using Trillium.App;
using Trillium.Engine;

namespace Trillium.Ads;

/// <summary>The game's one entry for ads. Screens name the place they ask from.</summary>
public sealed class AdsManager : IAds
{
    public static AdsManager I => Player.Current.Get(() => new AdsManager());

    public bool IsAdsRemoved() => GameData.IsRemovedAds();
    public bool IsInterstitialAvailable() => false;
    /// <summary>Cheap enough to ask in every frame: video buttons follow it.</summary>
    public bool IsRewardAvailable() => false;
    public bool IsRewardShowing() => false;

    /// <summary>Always answers once: whether an ad was shown.</summary>
    public void ShowInterstitial(Action<bool> callback, string reason) => callback(false);

    /// <summary>Answers true for a video watched to its end and false for one that failed. Nobody is answered when there was none to show,
    /// or when it was closed early.</summary>
    public void ShowRewardVideo(Action<bool> callback, string reason) { }

    public void ShowBannerOnEnter() { }
    public void ShowBanner() { }
    public void HideBanner() { }

    public void PurchaseRemoveAds() => GameData.SetRemoveAds();
}
