using Trillium.Engine;

namespace Trillium.App;

public static partial class GameData
{
    public static bool IsRemovedAds() => IsSet("removeAd");
    public static void SetRemoveAds() => Set("removeAd", true);

    /// <summary>What was earned with ads but was too little to report; it is carried to the next report.</summary>
    public static decimal AdRevenueReminder { get => Money("AdRevenueReminder"); set => SetMoney("AdRevenueReminder", value); }

    /// <summary>All that was earned with ads in the player's first time.</summary>
    public static decimal CumulativeRevenue { get => Money("CumulativeRevenue"); set => SetMoney("CumulativeRevenue", value); }

    public static bool CustomClientRevenueThresholdReached
    {
        get => Get("CustomClientRevenueThresholdReached") != 0;
        set => Set("CustomClientRevenueThresholdReached", value);
    }

    static decimal Money(string key) => Preferences.I.Get(key, 0f) is var stored && MathF.Abs(stored) < 1e9f ? (decimal)stored : 0;

    static void SetMoney(string key, decimal amount) => Preferences.I.Set(key, (float)amount);
}
