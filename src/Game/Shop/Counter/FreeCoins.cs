using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>Free coins, or other rewards from the settings, which can be claimed in the shop every few hours.</summary>
public static class FreeCoins
{
    /// <summary>Names under which the settings can define the rewards.</summary>
    public const string PackName = "FreePack", VideoPackName = "VideoAds";

    const string LastTakenKey = "FreeCoin";
    const int IntervalHours = 6;

    public static Reward[] Rewards => GetRewards(PackName, 100);

    /// <summary>Rewards for watching a video in the shop.</summary>
    public static Reward[] VideoRewards => GetRewards(VideoPackName, FirebaseRemoteConfigMgr.ShopGetFreeCoin);

    /// <summary>Whether the free coins can be claimed now.</summary>
    public static bool AreReady => TimeServerManager.Throttle.HasElapsed(LastTakenKey, IntervalHours);

    /// <summary>Time until the free coins can be claimed again.</summary>
    public static TimeSpan TimeLeft => TimeSpan.FromHours(IntervalHours) - TimeServerManager.Throttle.Since(LastTakenKey);

    /// <summary>Grants the rewards. Returns false if they cannot be claimed yet.</summary>
    public static bool TryTake()
    {
        if (!AreReady) return false;
        TimeServerManager.Throttle.RecordNow(LastTakenKey);
        foreach (var reward in Rewards) reward.Grant("free coins");
        return true;
    }

    /// <summary>Returns the rewards from the settings, or the default number of coins.</summary>
    static Reward[] GetRewards(string pack, int coins) => ProductValueList.Find(pack) is { Length: > 0 } rewards ? rewards : [Reward.Coins(coins)];
}
