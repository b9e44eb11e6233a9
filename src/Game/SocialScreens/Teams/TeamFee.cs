using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>What it costs to found or to change a team. The coins are taken before the cloud is asked, and remembered until it is known what
/// came of it: whenever the game is closed, they are spent once or not at all.</summary>
static class TeamFee
{
    static readonly Stored<int> held = new("TeamFee", 0, Fate.Progress);

    /// <summary>It is not known yet whether these coins are spent.</summary>
    public static bool IsOpen => held.Value > 0;

    public static bool TryTake(int price)
    {
        if (!Stock.Coins.TryTake(price, "team")) return false;
        held.Value = price;
        Storage.I.Save();
        return true;
    }

    public static void Settle(bool isSpent)
    {
        if (!isSpent) Stock.Coins.Change(held.Value, "team");
        held.Delete();
    }
}
