using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tracking;

namespace Trillium.Ads;

/// <summary>Shows rewarded videos, full-screen ads and the banner. The reason passed with an ad is reported to analytics as its placement.</summary>
public sealed partial class AdsManager : IAds, IRewardedVideos
{
    /// <summary>Seconds for which a panel announces the ad.</summary>
    const float AnnouncementTime = 1;

    static readonly TimedReward adFreeTime = new() { Key = "RemoveAdsWithDuration", Code = "NAt", Icon = "icons/no-ads" };
    static readonly Stored<int> watchedVideoCount = new("RewardAdsViewed", 0, StorageScope.Device);

    AdsAdapter? adapter;
    /// <summary>Whether the banner is missing because of a time without ads.</summary>
    bool wasAdFree;

    public static AdsManager I => Game.Current.Get(() => new AdsManager());

    /// <summary>A reward of some minutes without banner and full-screen ads.</summary>
    public static RewardKind AdFreeTimeReward { get; } = new()
    {
        Code = adFreeTime.Code, Picture = adFreeTime.Icon, FormatAmount = TimedReward.FormatMinutes,
        Grant = (minutes, reason) => I.PurchaseRemoveAdsWithDuration(minutes, reason),
    };

    /// <summary>Waits for the settings, then starts the ad network if they enable ads.</summary>
    public void Init()
    {
        if (adapter is not null) return;
        adapter = new(Game.Current.Get<IAdNetwork>());
        adapter.Displayed += () => RestorePanel.I.InstantHide();
        adapter.Init();
        _ = InterstitialTimer.I;
        FirebaseRemoteConfigMgr.OnFetchedData += UpdateBannerSpace;
    }

    public bool IsSupported => FirebaseRemoteConfigMgr.HasAds;
    public bool MayInterrupt => !IsAdsRemoved() && InterstitialTimer.I.HasMinTimePassed;
    /// <summary>Whether there are no banner and full-screen ads, permanently or for a time.</summary>
    public bool IsAdsRemoved() => !IsSupported || GameData.IsRemovedAds() || adFreeTime.IsRunning;
    /// <summary>Number of videos watched to their end.</summary>
    public int GetRewardAdsViewNumber() => watchedVideoCount.Value;
    /// <summary>Whether one can be shown now. Does not check <see cref="IsAdsRemoved"/>.</summary>
    public bool IsInterstitialAvailable() => adapter?.IsAvailable(AdFormat.Interstitial) == true;
    /// <summary>Whether a rewarded video can be shown now.</summary>
    public bool IsRewardAvailable() => adapter?.IsAvailable(AdFormat.Rewarded) == true;

    /// <summary>Returns the ad unit whose ad would be shown now, or null.</summary>
    internal AdUnit? FindReadyUnit(AdFormat format) => adapter?.FindReadyUnit(format);

    internal void RequestAd(AdFormat format) => adapter?.RequestAd(format);

    /// <summary>Shows a full-screen ad if possible, and gives the player coins for it. Calls back with whether it was shown.</summary>
    public void ShowInterstitial(Action<bool> callback, string reason)
    {
        if (IsAdsRemoved() || !IsInterstitialAvailable() || RestorePanel.I.IsStarted)
        {
            callback(false);
            return;
        }
        // Ends an audio ad now, so that its bird has flown away before the full-screen ad appears.
        Game.Current.Find<IAudioAds>()?.Stop();
        RestorePanel.I.Show(RestorePanel.AdLoadingText);
        Game.Current.Scope.AfterReal(AnnouncementTime, () =>
        {
            if (IsAdsRemoved() || !IsInterstitialAvailable()) End(wasShown: false);
            else Show(AdFormat.Interstitial, reason, End);
        });

        void End(bool wasShown)
        {
            RestorePanel.I.InstantHide();
            if (wasShown) GrantReward(Reward.Coins(Constant.InterstitialAdCoins));
            callback(wasShown);
        }
    }

    /// <summary>Shows a rewarded video. Calls back with whether it was watched to its end.</summary>
    public void ShowRewardVideo(Action<bool> callback, string reason)
    {
        if (!IsRewardAvailable())
        {
            Game.Current.Post(() => callback(false));
            return;
        }
        Show(AdFormat.Rewarded, reason, wasWatched =>
        {
            if (wasWatched) watchedVideoCount.Value++;
            callback(wasWatched);
        });
    }

    /// <summary>Reserves space for the banner and shows it, unless ads have been removed.</summary>
    public void ShowBannerOnEnter()
    {
        wasAdFree = adFreeTime.IsRunning;
        UpdateBannerSpace();
        ShowBanner();
    }

    public void ShowBanner()
    {
        if (BannerCalculator.BannerHeight > 0) adapter?.ShowBanner(true);
    }

    public void HideBanner() => adapter?.ShowBanner(false);

    /// <summary>Permanently removes all ads except rewarded videos.</summary>
    public void PurchaseRemoveAds()
    {
        GameData.SetRemoveAds();
        HideBanner();
        UpdateBannerSpace();
    }

    /// <summary>Undoes <see cref="PurchaseRemoveAds"/>. For testers.</summary>
    public void DeleteRemoveAds()
    {
        GameData.SetRemoveAds(false);
        ShowBannerOnEnter();
    }

    /// <summary>Extends the time without banner and full-screen ads.</summary>
    public void PurchaseRemoveAdsWithDuration(int minutes, string reason)
    {
        adFreeTime.Extend(TimeSpan.FromMinutes(minutes), reason);
        wasAdFree = true;
        HideBanner();
        UpdateBannerSpace();
    }

    /// <summary>Shows the banner again if a time without ads has ended. Called only on a new screen, so as not to interrupt the player.</summary>
    public void OnStateEntered()
    {
        if (wasAdFree && !adFreeTime.IsRunning) ShowBannerOnEnter();
    }

    static void UpdateBannerSpace() => SafeArea.BottomInset = BannerCalculator.BannerHeight;

    static void GrantReward(Reward reward)
    {
        reward.Grant("interstitial");
        Rewards.Show(reward);
    }

    void Show(AdFormat format, string reason, Action<bool> callback)
    {
        InterstitialTimer.I.Restart();
        Game.Current.Find<IAudioAds>()?.Stop();
        Sounds.I.Mixer.Paused = true;
        adapter!.Show(format, reason, wasCompleted =>
        {
            Sounds.I.Mixer.Paused = false;
            if (wasCompleted) TrackingManager.I.TrackAdsComplete(format, reason);
            callback(wasCompleted);
        });
    }
}
