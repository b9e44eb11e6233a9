using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>An offer that lasts two days, and then another: no more ads, with something beside it, or the beginner's basket.</summary>
public static class SpecialOfferController
{
    const string Period = "special";
    const int PeriodHours = 48;

    /// <summary>The number of the present period, counted from 0.</summary>
    static readonly Stored<int> refreshTime = new("refreshTime", -1, Fate.Account);
    static readonly Stored<bool> didBuyBeginner = new("Special", false, Fate.Account);

    /// <summary>Whose ads are gone gets the basket once; others see both offers in turn from then on.</summary>
    public static bool DidBuyBeginner { get => didBuyBeginner.Value; set => didBuyBeginner.Value = value; }

    /// <summary>What is left of the period; zero when the next is due.</summary>
    public static TimeSpan TimeToNextSpecialOffer => TimeServerManager.Throttle.Last(Period) is null ? TimeSpan.Zero
        : TimeSpan.FromHours(PeriodHours) - TimeServerManager.Throttle.Since(Period) is var left && left > TimeSpan.Zero ? left
        : TimeSpan.Zero;

    public static string TimeLeft => Day.Countdown(TimeToNextSpecialOffer);

    /// <summary>Whether there is an offer now, at home and in the shop.</summary>
    public static bool IsOffered => FirebaseRemoteConfigMgr.ThingsPerDay > 0 && TimeToNextSpecialOffer > TimeSpan.Zero
        && (AdsManager.I.IsAdsRemoved() ? !DidBuyBeginner : InterstitialGate.HasShownAd);

    /// <summary>Which of the two it is.</summary>
    public static bool ShouldShowRemoveAd => !AdsManager.I.IsAdsRemoved() && (refreshTime.Value % 2 == 0 || !DidBuyBeginner);

    public static Pack Offered => ShouldShowRemoveAd ? Pack.RemoveAdsOffer : Pack.Beginner;

    /// <summary>Begins the next period when it is due.</summary>
    public static void Init()
    {
        var isTooEarly = !AdsManager.I.IsAdsRemoved() && InterstitialGate.HasShownAd
            && GameData.GetCurrentLevel() + 1 < FirebaseRemoteConfigMgr.LevelStartShowInter;
        if (!isTooEarly && TimeServerManager.Throttle.IsOver(Period, PeriodHours)) ResetSpecialOffer();
    }

    public static void ResetSpecialOffer()
    {
        TimeServerManager.Throttle.Mark(Period);
        refreshTime.Value++;
    }
}
