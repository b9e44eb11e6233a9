using System.Globalization;
using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tracking;

public sealed partial class TrackingManager
{
    const string Mediation = "max", Currency = "USD";
    /// <summary>In US dollars. Revenue of this amount or more from a single ad must be an error and counts as 0.</summary>
    const double MaxRevenue = 1e6;

    static readonly Stored<int> interstitialViewCount = new("InterAdView", 0, StorageScope.Device),
        videoViewCount = new("RewardAdView", 0, StorageScope.Device);
    static readonly Stored<float> lifetimeRevenue = new("lifetime_revenue", 0, StorageScope.Device);

    /// <summary>Reports that an ad was shown.</summary>
    public void TrackAdsShow(AdFormat format)
    {
        TrackEvent($"ADS_{GetFormatName(format)}_SHOW");
        if (format == AdFormat.Banner) return;
        var viewCount = ++(format == AdFormat.Interstitial ? interstitialViewCount : videoViewCount).Value;
        var totalCount = interstitialViewCount.Value + videoViewCount.Value;
        if (totalCount is 10 or 15) TrackEvent($"ad_view_{totalCount}");
        if (format == AdFormat.Interstitial && viewCount is 10 or 15) TrackLimitedEvent($"ad_views_inters_{viewCount}");
    }

    public void TrackAdsClick(AdFormat format) => TrackEvent($"ADS_{GetFormatName(format)}_CLICK");

    /// <summary>Reports that an interstitial was shown, or that a rewarded video was watched to its end.</summary>
    public void TrackAdsComplete(AdFormat format, string placement) => TrackEvent($"ADS_{GetFormatName(format)}_COMPLETE", ("location", placement));

    /// <summary>Reports the revenue of an ad.</summary>
    public void ImpressionSuccessEvent(AdFormat format, AdInfo ad)
    {
        var revenue = ad.Revenue is > 0 and < MaxRevenue ? ad.Revenue : 0;
        lifetimeRevenue.Value += (float)revenue;
        SendAdRevenue((decimal)revenue);

        (string, object?)[] parameters =
        [
            ("mediation_type", Mediation), ("ad_unit", ad.UnitId), ("ad_network", ad.Network), ("country", Game.Current.Find<IAdNetwork>()?.Country),
            ("instance_id", ad.NetworkPlacement), ("location", ad.Placement), ("precision", ad.Precision),
            ("lifetime_revenue", lifetimeRevenue.Value), ("valuemicros", revenue * 1_000_000), ("value", revenue), ("currency", Currency),
            ("param_coin", GameData.GetGem()), ("level", GameData.LevelNumber), ("play_mode", CurrentLevelMode), ("ad_format", format),
        ];
        var addsPlacement = format != AdFormat.Banner && ad.Placement.Length > 0;
        TrackEvent("ad_revenue_sdk", addsPlacement ? Concat(parameters, ("param_placement", ad.Placement)) : parameters);
        TrackEvent("ad_impression", ("ad_platform", Mediation), ("ad_source", ad.Network), ("ad_unit_name", ad.UnitId), ("ad_format", format),
            ("value", revenue), ("currency", Currency));
        CallAttribution(attribution => attribution.LogAdRevenue(format, ad with { Revenue = revenue }));
    }

    /// <summary>Sends the event "client_ad_revenue" to the attribution service in the first hours after installation.</summary>
    void SendAdRevenue(decimal revenue)
    {
        var age = Game.Current.Time.GetUtcNow().UtcDateTime - GameData.InstallDate();
        if (age.TotalHours > FirebaseRemoteConfigMgr.ClientAdRevenueHours) return;
        revenue += GameData.UnreportedAdRevenue;
        var reported = Math.Floor(revenue * 100_000) / 100_000;
        GameData.UnreportedAdRevenue = revenue - reported;
        if (!GameData.CustomClientRevenueThresholdReached)
        {
            GameData.CumulativeRevenue += reported;
            if ((float)GameData.CumulativeRevenue >= FirebaseRemoteConfigMgr.ClientAdRevenueThreshold)
            {
                GameData.CustomClientRevenueThresholdReached = true;
                TrackLimitedEvent("CustomClientRevenueThresholdReached");
            }
        }
        TrackLimitedEvent("client_ad_revenue", ("af_currency", Currency), ("af_revenue", reported.ToString("0.00000", CultureInfo.InvariantCulture)));
    }

    static string GetFormatName(AdFormat format) => format switch
    {
        AdFormat.Banner => "BANNER",
        AdFormat.Interstitial => "INTERSTITIAL",
        _ => "REWARD",
    };
}
