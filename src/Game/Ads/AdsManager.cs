using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tracking;

namespace Trillium.Ads;

/// <summary>The game's one entry for ads. Screens name the place they ask from.</summary>
public sealed partial class AdsManager : IAds, IRewardedVideos
{
    /// <summary>For this long the player is told that an ad comes, and what it brings.</summary>
    const float Announcement = 1;

    static readonly TimedReward away = new() { Key = "RemoveAdsWithDuration", Code = "NAt", Icon = "icons/no-ads" };
    static readonly Stored<int> videosWatched = new("RewardAdsViewed", 0, Fate.Device);

    AdsAdapter? adapter;
    bool wereAway;

    public static AdsManager I => Game.Current.Get(() => new AdsManager());

    /// <summary>Some minutes without ads: a reward like any other.</summary>
    public static RewardKind TimeWithoutAds { get; } = new()
    {
        Code = away.Code, Picture = away.Icon, Amount = TimedReward.Write,
        Grant = (minutes, reason) => I.PurchaseRemoveAdsWithDuration(minutes, reason),
    };

    /// <summary>Until it is called, and until the first ads have loaded, there are none.</summary>
    public void Init()
    {
        if (adapter is not null) return;
        adapter = new(Game.Current.Get<IAdNetwork>());
        adapter.Displayed += () => RestorePanel.I.InstantHide();
        adapter.Init();
        _ = InterstitialTimer.I;
        FirebaseRemoteConfigMgr.OnFetchedData += MakeRoomForBanner;
    }

    public bool AreThere => FirebaseRemoteConfigMgr.HasAds;
    public bool MayInterrupt => !IsAdsRemoved() && InterstitialTimer.I.IsOver;
    public bool IsAdsRemoved() => !AreThere || GameData.IsRemovedAds() || away.IsRunning;
    /// <summary>Videos that were watched to their end.</summary>
    public int GetRewardAdsViewNumber() => videosWatched.Value;
    public bool IsInterstitialAvailable() => adapter?.IsAvailable(AdFormat.Interstitial) == true;
    /// <summary>Cheap enough to ask in every frame: video buttons follow it.</summary>
    public bool IsRewardAvailable() => adapter?.IsAvailable(AdFormat.Rewarded) == true;

    /// <summary>What is ready, for those who test the ads.</summary>
    internal AdUnit? Ready(AdFormat format) => adapter?.Ready(format);

    internal void Request(AdFormat format) => adapter?.Request(format);

    /// <summary>Always answers once: whether an ad was shown. The player gets coins for it.</summary>
    public void ShowInterstitial(Action<bool> callback, string reason)
    {
        if (IsAdsRemoved() || !IsInterstitialAvailable() || RestorePanel.I.IsStarted)
        {
            callback(false);
            return;
        }
        // A bird that sings has time to fly off before the ad comes.
        Game.Current.Find<IAudioAds>()?.Remove();
        RestorePanel.I.Show(RestorePanel.AdLoading);
        Game.Current.Scope.AfterReal(Announcement, () =>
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

    /// <summary>Answers once, in a later frame, also when whoever asked has gone: true for a video watched to its end,
    /// false for one that was closed early, that failed, or that there never was.</summary>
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

    public void ShowBannerOnEnter()
    {
        MakeRoomForBanner();
        ShowBanner();
    }

    public void ShowBanner()
    {
        if (BannerCalculator.BannerHeight > 0) adapter?.ShowBanner(true);
    }

    public void HideBanner() => adapter?.ShowBanner(false);

    public void PurchaseRemoveAds()
    {
        GameData.SetRemoveAds();
        HideBanner();
        MakeRoomForBanner();
    }

    /// <summary>Ads come again as if they had never been bought away.</summary>
    public void DeleteRemoveAds()
    {
        GameData.SetRemoveAds(false);
        ShowBannerOnEnter();
    }

    public void PurchaseRemoveAdsWithDuration(int minutes, string reason)
    {
        away.Extend(TimeSpan.FromMinutes(minutes), reason);
        wereAway = true;
        HideBanner();
        MakeRoomForBanner();
    }

    /// <summary>Looks on each new screen whether the time without ads is over: the banner must not grow in the middle of anything.</summary>
    public void OnStateEntered()
    {
        if (wereAway && !away.IsRunning) ShowBannerOnEnter();
        wereAway = away.IsRunning;
    }

    static void MakeRoomForBanner() => SafeArea.Bottom = BannerCalculator.BannerHeight;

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
