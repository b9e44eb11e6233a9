using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

public static partial class GameData
{
    static readonly Stored<int> spendCredits = new("spendCredits", 0, StorageScope.Device);
    static readonly Stored<bool> didTrackSpendCredits = new("DidTrackFacebookSpendCredits", false, StorageScope.Device);

    public static int GetGem() => Stock.Coins.Count;

    /// <summary>Coins spent on continuing lost levels.</summary>
    public static int GetSpendCredits() => spendCredits.Value;
    public static void AddSpendCredits(int amount) => spendCredits.Value += amount;
    public static bool DidTrackFacebookSpendCredits() => didTrackSpendCredits.Value;
    public static void SetTrackFacebookSpendCredits() => didTrackSpendCredits.Value = true;
}
