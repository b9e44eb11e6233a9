using Trillium.App;

namespace Trillium.Ads;

/// <summary>How much of the canvas's foot belongs to the banner.</summary>
static class BannerCalculator
{
    const float Strip = 126, Gap = 10;

    /// <summary>In canvas units; 0 for players without ads.</summary>
    public static float BannerHeight => AdsManager.I.IsAdsRemoved() || !FirebaseRemoteConfigMgr.HasAds ? 0 : Strip + Gap;
}
