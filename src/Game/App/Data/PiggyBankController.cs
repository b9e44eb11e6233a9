using Trillium.Engine;

namespace Trillium.App;

/// <summary>Coins that gather with every won level and can be bought out together.</summary>
public static class PiggyBankController
{
    public const int Capacity = 6000;
    public const int BuyableFrom = 3000;
    /// <summary>What a won level puts in.</summary>
    public const int CoinsPerLevel = 500;

    const string Progress = "PiggyBankProgress";

    public static int GetPiggybankProgress() => Preferences.I.Get(Progress, 0);
    public static void IncreaseProgress(int amount) => Preferences.I.Set(Progress, Math.Min(GetPiggybankProgress() + amount, Capacity));
    public static bool CanBuy() => GetPiggybankProgress() >= BuyableFrom;
    public static bool IsFull() => GetPiggybankProgress() == Capacity;
    public static void OnBought() => Preferences.I.Delete(Progress);
}
