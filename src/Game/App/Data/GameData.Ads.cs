using Trillium.Engine;

namespace Trillium.App;

public static partial class GameData
{
    static readonly Stored<bool> removeAds = new("removeAd", false, Fate.Account);
    static readonly Stored<float> revenueReminder = new("AdRevenueReminder", 0, Fate.Device);
    static readonly Stored<float> cumulativeRevenue = new("CumulativeRevenue", 0, Fate.Device);
    static readonly Stored<bool> thresholdReached = new("CustomClientRevenueThresholdReached", false, Fate.Device);

    public static bool IsRemovedAds() => removeAds.Value;
    public static void SetRemoveAds(bool areRemoved = true) => removeAds.Value = areRemoved;

    /// <summary>What was earned with ads but was too little to report; it is carried to the next report.</summary>
    public static decimal AdRevenueReminder { get => Money(revenueReminder); set => revenueReminder.Value = (float)value; }

    /// <summary>All that was earned with ads in the player's first time.</summary>
    public static decimal CumulativeRevenue { get => Money(cumulativeRevenue); set => cumulativeRevenue.Value = (float)value; }

    public static bool CustomClientRevenueThresholdReached { get => thresholdReached.Value; set => thresholdReached.Value = value; }

    static decimal Money(Stored<float> stored) => stored.Value is var amount && MathF.Abs(amount) < 1e9f ? (decimal)amount : 0;
}
