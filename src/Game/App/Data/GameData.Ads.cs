using Trillium.Engine;

namespace Trillium.App;

public static partial class GameData
{
    static readonly Stored<bool> areAdsRemoved = new("removeAd", false, StorageScope.Account);
    static readonly Stored<float> unreportedAdRevenue = new("AdRevenueReminder", 0, StorageScope.Device);
    static readonly Stored<float> reportedAdRevenue = new("CumulativeRevenue", 0, StorageScope.Device);
    static readonly Stored<bool> isRevenueThresholdReached = new("CustomClientRevenueThresholdReached", false, StorageScope.Device);

    /// <summary>Returns whether the player has bought the removal of ads.</summary>
    public static bool IsRemovedAds() => areAdsRemoved.Value;
    public static void SetRemoveAds(bool areRemoved = true) => areAdsRemoved.Value = areRemoved;

    /// <summary>Remainder in US dollars after the last report of ad revenue was rounded down. Added to the next report.</summary>
    public static decimal UnreportedAdRevenue { get => ToDecimal(unreportedAdRevenue); set => unreportedAdRevenue.Value = (float)value; }

    /// <summary>Reported ad revenue in US dollars, counted until it reaches the threshold for a tracking event.</summary>
    public static decimal CumulativeRevenue { get => ToDecimal(reportedAdRevenue); set => reportedAdRevenue.Value = (float)value; }

    /// <summary>Whether the reported ad revenue has reached the threshold for a tracking event.</summary>
    public static bool CustomClientRevenueThresholdReached { get => isRevenueThresholdReached.Value; set => isRevenueThresholdReached.Value = value; }

    static decimal ToDecimal(Stored<float> stored) => stored.Value is var amount && MathF.Abs(amount) < 1e9f ? (decimal)amount : 0;
}
