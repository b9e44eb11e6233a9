using Trillium.Engine;

namespace Trillium.App;

public static partial class GameData
{
    static readonly Stored<bool> removeAds = new("removeAd", false, StorageScope.Account);
    static readonly Stored<float> revenueReminder = new("AdRevenueReminder", 0, StorageScope.Device);
    static readonly Stored<float> cumulativeRevenue = new("CumulativeRevenue", 0, StorageScope.Device);
    static readonly Stored<bool> thresholdReached = new("CustomClientRevenueThresholdReached", false, StorageScope.Device);

    /// <summary>Returns whether the player has bought the removal of ads.</summary>
    public static bool IsRemovedAds() => removeAds.Value;
    public static void SetRemoveAds(bool areRemoved = true) => removeAds.Value = areRemoved;

    /// <summary>Ad revenue that was too small to report. It is added to the next report.</summary>
    public static decimal AdRevenueReminder { get => ToDecimal(revenueReminder); set => revenueReminder.Value = (float)value; }

    /// <summary>Total ad revenue, counted until the threshold for an analytics event is reached.</summary>
    public static decimal CumulativeRevenue { get => ToDecimal(cumulativeRevenue); set => cumulativeRevenue.Value = (float)value; }

    /// <summary>Whether the total ad revenue has reached the threshold, so that the analytics event is sent only once.</summary>
    public static bool CustomClientRevenueThresholdReached { get => thresholdReached.Value; set => thresholdReached.Value = value; }

    static decimal ToDecimal(Stored<float> stored) => stored.Value is var amount && MathF.Abs(amount) < 1e9f ? (decimal)amount : 0;
}
