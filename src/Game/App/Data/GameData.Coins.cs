using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

public static partial class GameData
{
    const string CoinName = "coin";

    static readonly Stored<int> coins = new("diamond", 1000, Fate.Account);
    static readonly Stored<int> spendCredits = new("spendCredits", 0, Fate.Device);
    static readonly Stored<bool> didTrackSpendCredits = new("DidTrackFacebookSpendCredits", false, Fate.Device);

    public static int GetGem() => coins.Value;
    public static void SetGem(int amount) => coins.Value = amount;

    /// <summary>Gives coins, or takes them for <paramref name="spendOnItem"/> when the amount is negative.
    /// It does not ask whether there are so many; <see cref="TrySpend"/> does.</summary>
    public static void IncreaseGem(int amount, string spendOnItem = "")
    {
        SetGem((int)Math.Clamp((long)GetGem() + amount, int.MinValue, int.MaxValue));
        if (amount >= 0)
        {
            ITracking.I?.TrackEarnVirtualCurrency(CoinName, amount);
            return;
        }
        Sounds.I.Play("SpendCoin", 0.45f);
        ITracking.I?.TrackSpendVirtualCurrency(CoinName, -amount, spendOnItem);
    }

    /// <summary>Pays a price if the player has so much; answers whether it is paid.</summary>
    public static bool TrySpend(int price, string item)
    {
        if (price < 0 || GetGem() < price) return false;
        if (price > 0) IncreaseGem(-price, item);
        return true;
    }

    /// <summary>Coins that went into going on with lost levels.</summary>
    public static int GetSpendCredits() => spendCredits.Value;
    public static void AddSpendCredits(int amount) => spendCredits.Value += amount;
    public static bool DidTrackFacebookSpendCredits() => didTrackSpendCredits.Value;
    public static void SetTrackFacebookSpendCredits() => didTrackSpendCredits.Value = true;
}
