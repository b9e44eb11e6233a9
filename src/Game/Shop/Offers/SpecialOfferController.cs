using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>Decides on the special offer: the removal of ads together with coins, or a bundle for beginners.</summary>
public static class SpecialOfferController
{
    const string PeriodKey = "special";
    const int PeriodHours = 48;

    /// <summary>Number of the current two-day period, from 0; -1 before the first one.</summary>
    static readonly Stored<int> periodIndex = new("refreshTime", -1, StorageScope.Account);
    static readonly Stored<bool> didBuyBeginner = new("Special", false, StorageScope.Account);

    /// <summary>Whether the player has bought the beginner's bundle.</summary>
    public static bool DidBuyBeginner { get => didBuyBeginner.Value; set => didBuyBeginner.Value = value; }

    /// <summary>Time until the current two-day period ends; zero if it has ended or none has begun.</summary>
    public static TimeSpan TimeToNextSpecialOffer => TimeServerManager.Throttle.Last(PeriodKey) is null ? TimeSpan.Zero
        : TimeSpan.FromHours(PeriodHours) - TimeServerManager.Throttle.Since(PeriodKey) is var left && left > TimeSpan.Zero ? left
        : TimeSpan.Zero;

    /// <summary>The remaining time of the current offer, as text.</summary>
    public static string TimeLeft => Day.FormatCountdown(TimeToNextSpecialOffer);

    /// <summary>Whether the special offer is available now.</summary>
    public static bool IsOffered => FirebaseRemoteConfigMgr.HasStore && TimeToNextSpecialOffer > TimeSpan.Zero
        && (AdsManager.I.IsAdsRemoved() ? !DidBuyBeginner : InterstitialGate.HasShownAd);

    /// <summary>Whether the current offer is the removal of ads; otherwise it is the beginner's bundle. Players with ads are only offered the bundle if
    /// they have bought it before, and then in every second period.</summary>
    public static bool ShouldShowRemoveAd => !AdsManager.I.IsAdsRemoved() && (periodIndex.Value % 2 == 0 || !DidBuyBeginner);

    /// <summary>Whether the removal of ads is for sale by itself, not as part of the special offer.</summary>
    public static bool SellsNoAdsPack => FirebaseRemoteConfigMgr.HasStore && !AdsManager.I.IsAdsRemoved() && !(IsOffered && ShouldShowRemoveAd);

    public static Pack OfferedPack => ShouldShowRemoveAd ? Pack.RemoveAdsOffer : Pack.Beginner;

    /// <summary>Starts the next period if it is due.</summary>
    public static void Init()
    {
        var isTooEarly = !AdsManager.I.IsAdsRemoved() && InterstitialGate.HasShownAd
            && GameData.LevelNumber < FirebaseRemoteConfigMgr.LevelStartShowInter;
        if (!isTooEarly && TimeServerManager.Throttle.HasElapsed(PeriodKey, PeriodHours)) StartNextPeriod();
    }

    public static void StartNextPeriod()
    {
        TimeServerManager.Throttle.RecordNow(PeriodKey);
        periodIndex.Value++;
    }
}
