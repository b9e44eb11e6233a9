using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>The game's one entry for ads. Screens name the place they ask from.</summary>
public sealed class AdsManager : IAds, IRewardedVideos
{
    /// <summary>For this long the player is told that an ad comes, and what it brings.</summary>
    const float Announcement = 1;

    /// <summary>So long are ads away that were removed for a while.</summary>
    static readonly TimeSpan aWhile = TimeSpan.FromDays(30);

    static readonly Stored<bool> removedForAWhile = new("RemoveAdsWithDuration", false, Fate.Account);
    static readonly Stored<DateTime> removedAt = new("RemoveAdsWithDurationAt", default, Fate.Account);
    static readonly Stored<int> videosWatched = new("RewardAdsViewed", 0, Fate.Device);

    AdsAdapter? adapter;

    public static AdsManager I => Game.Current.Get(() => new AdsManager());

    /// <summary>Until it is called, and until the first ads have loaded, there are none.</summary>
    public void Init()
    {
        if (adapter is not null) return;
        adapter = new(Game.Current.Get<IAdNetwork>());
        adapter.Displayed += () => RestorePanel.I.InstantHide();
        adapter.Init();
        FirebaseRemoteConfigMgr.OnFetchedData += MakeRoomForBanner;
    }

    public bool AreThere => FirebaseRemoteConfigMgr.HasAds;
    public bool IsAdsRemoved() => !AreThere || GameData.IsRemovedAds() || AreAwayForAWhile;
    /// <summary>Videos that were watched to their end.</summary>
    public int GetRewardAdsViewNumber() => videosWatched.Value;
    public bool IsInterstitialAvailable() => adapter?.IsAvailable(AdFormat.Interstitial) == true;
    /// <summary>Cheap enough to ask in every frame: video buttons follow it.</summary>
    public bool IsRewardAvailable() => adapter?.IsAvailable(AdFormat.Rewarded) == true;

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

    public void ShowBannerOnEnter() => ShowBanner();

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

    /// <summary>No ads until <see cref="SubscriptionExpired"/>, or until a month has gone.</summary>
    public void PurchaseRemoveAdsWithDuration()
    {
        (removedForAWhile.Value, removedAt.Value) = (true, TimeServerManager.I.UtcNow);
        HideBanner();
        MakeRoomForBanner();
    }

    public void SubscriptionExpired()
    {
        removedForAWhile.Value = false;
        MakeRoomForBanner();
        ShowBanner();
    }

    static bool AreAwayForAWhile => removedForAWhile.Value && TimeServerManager.I.UtcNow - removedAt.Value.ToUniversalTime() < aWhile;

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
            callback(wasShown);
        });
    }
}
