using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Collects coins for each won level. The player can buy them all together.</summary>
public static class PiggyBankController
{
    static readonly Stored<int> progress = new("PiggyBankProgress", 0, StorageScope.Count);

    public static int BuyableFrom => FirebaseRemoteConfigMgr.PiggyBuyableFrom;
    public static int Capacity => Math.Max(BuyableFrom, FirebaseRemoteConfigMgr.PiggyCapacity);

    /// <summary>Shown until the player can buy it.</summary>
    public static string OpensAt => $"Opens at {NumberLabel.GroupThousands(BuyableFrom)} coins";

    public static int CoinsPerLevel => FirebaseRemoteConfigMgr.PiggyCoinsPerLevel;

    /// <summary>Returns the number of coins in the piggy bank.</summary>
    public static int GetPiggybankProgress() => progress.Value;

    /// <summary>Adds coins up to the capacity. If the capacity was reduced, the coins in the bank remain.</summary>
    public static void IncreaseProgress(int amount) => progress.Value += Math.Max(0, Math.Min(amount, Capacity - progress.Value));

    public static bool CanBuy() => GetPiggybankProgress() >= BuyableFrom;
    public static bool IsFull() => GetPiggybankProgress() >= Capacity;
    public static void OnBought() => progress.Value = 0;
}
