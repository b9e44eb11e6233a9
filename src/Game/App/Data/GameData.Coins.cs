using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

public static partial class GameData
{
    static readonly Stored<int> spendCredits = new("spendCredits", 0, StorageScope.Device);
    static readonly Stored<bool> didTrackSpendCredits = new("DidTrackFacebookSpendCredits", false, StorageScope.Device);

    /// <summary>Returns the number of coins.</summary>
    public static int GetGem() => Stock.Coins.Count;

    /// <summary>Coins spent on continuing lost levels.</summary>
    public static int GetSpendCredits() => spendCredits.Value;
    public static void AddSpendCredits(int amount) => spendCredits.Value += amount;
    /// <summary>Whether analytics has received the event for a minimum of spent coins, which is sent only once.</summary>
    public static bool DidTrackFacebookSpendCredits() => didTrackSpendCredits.Value;
    /// <summary>Remembers that the event for a minimum of spent coins was sent.</summary>
    public static void SetTrackFacebookSpendCredits() => didTrackSpendCredits.Value = true;
}
