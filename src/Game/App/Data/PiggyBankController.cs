using Trillium.Engine;

namespace Trillium.App;

/// <summary>Coins that gather with every won level and can be bought out together.</summary>
public static class PiggyBankController
{
    public const int Capacity = 6000;
    public const int BuyableFrom = 3000;

    static readonly Stored<int> progress = new("PiggyBankProgress", 0, Fate.Device);

    /// <summary>What a won level puts in.</summary>
    public static int CoinsPerLevel => FirebaseRemoteConfigMgr.PiggyCoinsPerLevel;

    public static int GetPiggybankProgress() => progress.Value;
    public static void IncreaseProgress(int amount) => progress.Value += Math.Min(amount, Capacity - progress.Value);
    public static bool CanBuy() => GetPiggybankProgress() >= BuyableFrom;
    public static bool IsFull() => GetPiggybankProgress() == Capacity;
    public static void OnBought() => progress.Delete();
}
