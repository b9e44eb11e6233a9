using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tracking;

namespace Trillium.Ads;

/// <summary>Shows and loads all ads of the game. Callers pass a reason, which is reported as the placement.</summary>
public sealed partial class AdsManager : IAds, IRewardedVideos
{
    /// <summary>Seconds for which an ad and its reward are announced.</summary>
    const float AnnouncementTime = 1;

    static readonly TimedReward adFreeTime = new() { Key = "RemoveAdsWithDuration", Code = "NAt", Icon = "icons/no-ads" };
    static readonly Stored<int> videosWatched = new("RewardAdsViewed", 0, StorageScope.Device);

    AdsAdapter? adapter;
    /// <summary>Whether a time without ads was running at the last check.</summary>
    bool wasAdFree;

    public static AdsManager I => Game.Current.Get(() => new AdsManager());

    /// <summary>A reward of some minutes without ads.</summary>
    public static RewardKind TimeWithoutAds { get; } = new()
    {
        Code = adFreeTime.Code, Picture = adFreeTime.Icon, FormatAmount = TimedReward.FormatMinutes,
        Grant = (minutes, reason) => I.PurchaseRemoveAdsWithDuration(minutes, reason),
    };

    /// <summary>Starts the ad network. No ads are available before the first ones have loaded.</summary>
    public void Init()
    {
        if (adapter is not null) return;
        adapter = new(Game.Current.Get<IAdNetwork>());
        adapter.Displayed += () => RestorePanel.I.InstantHide();
        adapter.Init();
        _ = InterstitialTimer.I;
        FirebaseRemoteConfigMgr.OnFetchedData += ReserveBannerSpace;
    }

    public bool IsSupported => FirebaseRemoteConfigMgr.HasAds;
    public bool MayInterrupt => !IsAdsRemoved() && InterstitialTimer.I.HasElapsed;
    public bool IsAdsRemoved() => !IsSupported || GameData.IsRemovedAds() || adFreeTime.IsRunning;
    /// <summary>Number of videos watched to their end.</summary>
    public int GetRewardAdsViewNumber() => videosWatched.Value;
    public bool IsInterstitialAvailable() => adapter?.IsAvailable(AdFormat.Interstitial) == true;
    /// <summary>Fast enough to be called in every frame, as video buttons do.</summary>
    public bool IsRewardAvailable() => adapter?.IsAvailable(AdFormat.Rewarded) == true;

    /// <summary>Returns the ad that would be shown now, for the developer panel.</summary>
    internal AdUnit? FindReady(AdFormat format) => adapter?.FindReady(format);

    internal void Request(AdFormat format) => adapter?.Request(format);

    /// <summary>Always calls back once, with whether an ad was shown. The player gets coins for it.</summary>
    public void ShowInterstitial(Action<bool> callback, string reason)
    {
        if (IsAdsRemoved() || !IsInterstitialAvailable() || RestorePanel.I.IsStarted)
        {
            callback(false);
            return;
        }
        // Ends an audio ad early, so that its bird has left the screen when the ad comes.
        Game.Current.Find<IAudioAds>()?.Remove();
        RestorePanel.I.Show(RestorePanel.AdLoading);
        Game.Current.Scope.AfterReal(AnnouncementTime, () =>
        {
            if (IsAdsRemoved() || !IsInterstitialAvailable()) End(wasShown: false);
            else Show(AdFormat.Interstitial, reason, End);
        });

        void End(bool wasShown)
        {
            RestorePanel.I.InstantHide();
            if (wasShown) Pay(Reward.Coins(Constant.BonusCoinsInterAds));
            callback(wasShown);
        }
    }

    /// <summary>Calls back once, in a later frame, even if the calling screen has been closed: true for a video watched to its end, false if it was
    /// closed early, has failed or was not available.</summary>
    public void ShowRewardVideo(Action<bool> callback, string reason)
    {
        if (!IsRewardAvailable())
        {
            Game.Current.Post(() => callback(false));
            return;
        }
        Show(AdFormat.Rewarded, reason, wasWatched =>
        {
            if (wasWatched) videosWatched.Value++;
            callback(wasWatched);
        });
    }

    /// <summary>Reserves space for the banner and shows it, unless ads have been removed.</summary>
    public void ShowBannerOnEnter()
    {
        ReserveBannerSpace();
        ShowBanner();
    }

    public void ShowBanner()
    {
        if (BannerCalculator.BannerHeight > 0) adapter?.ShowBanner(true);
    }

    public void HideBanner() => adapter?.ShowBanner(false);

    /// <summary>Removes all ads permanently. Called after the player has bought this.</summary>
    public void PurchaseRemoveAds()
    {
        GameData.SetRemoveAds();
        HideBanner();
        ReserveBannerSpace();
    }

    /// <summary>Shows ads again, as if the player had never bought their removal.</summary>
    public void DeleteRemoveAds()
    {
        GameData.SetRemoveAds(false);
        ShowBannerOnEnter();
    }

    /// <summary>Removes the ads for some minutes, which are added to the time left.</summary>
    public void PurchaseRemoveAdsWithDuration(int minutes, string reason)
    {
        adFreeTime.Extend(TimeSpan.FromMinutes(minutes), reason);
        wasAdFree = true;
        HideBanner();
        ReserveBannerSpace();
    }

    /// <summary>Shows the banner again after a time without ads. This is only checked on each new screen, because the banner must not appear in the
    /// middle of anything.</summary>
    public void OnStateEntered()
    {
        if (wasAdFree && !adFreeTime.IsRunning) ShowBannerOnEnter();
        wasAdFree = adFreeTime.IsRunning;
    }

    static void ReserveBannerSpace() => SafeArea.Bottom = BannerCalculator.BannerHeight;

    static void Pay(Reward reward)
    {
        reward.Grant("interstitial");
        Rewards.Show(reward);
    }

    void Show(AdFormat format, string reason, Action<bool> callback)
    {
        InterstitialTimer.I.Restart();
        Game.Current.Find<IAudioAds>()?.Remove();
        Sounds.I.Mixer.Paused = true;
        adapter!.Show(format, reason, wasShown =>
        {
            Sounds.I.Mixer.Paused = false;
            if (wasShown) TrackingManager.I.TrackAdsComplete(format, reason);
            callback(wasShown);
        });
    }
}
