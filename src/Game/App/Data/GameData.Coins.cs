using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

public static partial class GameData
{
    static readonly Stored<int> coinsSpentOnContinuing = new("spendCredits", 0, StorageScope.Device);
    static readonly Stored<bool> didTrackSpendCredits = new("DidTrackFacebookSpendCredits", false, StorageScope.Device);

    /// <summary>Returns the number of coins.</summary>
    public static int GetGem() => Stock.Coins.Count;

    /// <summary>Returns the number of coins spent on continuing lost levels.</summary>
    public static int GetSpendCredits() => coinsSpentOnContinuing.Value;
    public static void AddSpendCredits(int amount) => coinsSpentOnContinuing.Value += amount;
    /// <summary>Whether analytics was told that the coins spent on continuing lost levels have reached a minimum.</summary>
    public static bool DidTrackFacebookSpendCredits() => didTrackSpendCredits.Value;
    /// <summary>Sets <see cref="DidTrackFacebookSpendCredits"/> to true.</summary>
    public static void SetTrackFacebookSpendCredits() => didTrackSpendCredits.Value = true;
}
