using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>Some coins for nothing, every few hours.</summary>
public static class FreeCoins
{
    const string Taken = "FreeCoin";
    const int Hours = 6;

    public static Reward[] Rewards => Set("FreePack", 100);

    /// <summary>What the shop gives for a video.</summary>
    public static Reward[] ForVideo => Set("VideoAds", FirebaseRemoteConfigMgr.ShopGetFreeCoin);

    /// <summary>Not before the time is known, unless they were never taken.</summary>
    public static bool AreReady => TimeServerManager.Throttle.Last(Taken) is null
        || (TimeServerManager.I.Initialized && TimeServerManager.Throttle.IsOver(Taken, Hours));

    public static TimeSpan Left => TimeSpan.FromHours(Hours) - TimeServerManager.Throttle.Since(Taken);

    /// <summary>False when they are not ready.</summary>
    public static bool TryTake()
    {
        if (!AreReady) return false;
        TimeServerManager.Throttle.Mark(Taken);
        foreach (var reward in Rewards) reward.Grant("free coins");
        return true;
    }

    /// <summary>The settings may put something else into it, as into every pack.</summary>
    static Reward[] Set(string pack, int coins) => ProductValueList.Find(pack) is { Length: > 0 } set ? set : [Reward.Coins(coins)];
}
