using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Collects coins for won levels. Once there are enough, the player can buy all of them together.</summary>
public static class PiggyBankController
{
    static readonly Stored<int> coinCount = new("PiggyBankProgress", 0, StorageScope.Count);

    public static int MinCoinsToBuy => FirebaseRemoteConfigMgr.MinPiggyCoinsToBuy;
    public static int Capacity => Math.Max(MinCoinsToBuy, FirebaseRemoteConfigMgr.PiggyCapacity);

    public static string OpensAtText => $"Opens at {NumberLabel.GroupThousands(MinCoinsToBuy)} coins";

    public static int CoinsPerLevel => FirebaseRemoteConfigMgr.PiggyCoinsPerLevel;

    /// <summary>Returns the number of coins in the piggy bank.</summary>
    public static int GetPiggybankProgress() => coinCount.Value;

    /// <summary>Adds coins up to the capacity. If the capacity was reduced, the coins in the bank remain.</summary>
    public static void IncreaseProgress(int amount) => coinCount.Value += Math.Max(0, Math.Min(amount, Capacity - coinCount.Value));

    public static bool CanBuy() => GetPiggybankProgress() >= MinCoinsToBuy;
    public static bool IsFull() => GetPiggybankProgress() >= Capacity;
    public static void OnBought() => coinCount.Value = 0;
}
