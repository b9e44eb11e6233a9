using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Coins that gather with every won level and can be bought out together.</summary>
public static class PiggyBankController
{
    static readonly Stored<int> progress = new("PiggyBankProgress", 0, Fate.Count);

    public static int BuyableFrom => FirebaseRemoteConfigMgr.PiggyBuyableFrom;
    public static int Capacity => Math.Max(BuyableFrom, FirebaseRemoteConfigMgr.PiggyCapacity);

    /// <summary>What is said until it can be bought.</summary>
    public static string OpensAt => $"Opens at {Number.Group(BuyableFrom)} coins";

    /// <summary>What a won level puts in.</summary>
    public static int CoinsPerLevel => FirebaseRemoteConfigMgr.PiggyCoinsPerLevel;

    public static int GetPiggybankProgress() => progress.Value;

    /// <summary>What was saved in a larger bank stays.</summary>
    public static void IncreaseProgress(int amount) => progress.Value += Math.Max(0, Math.Min(amount, Capacity - progress.Value));

    public static bool CanBuy() => GetPiggybankProgress() >= BuyableFrom;
    public static bool IsFull() => GetPiggybankProgress() >= Capacity;
    public static void OnBought() => progress.Value = 0;
}
