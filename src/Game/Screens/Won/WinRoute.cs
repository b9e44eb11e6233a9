using Trillium.App;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Which screens follow a won level.</summary>
/// <param name="MaxPause">Maximum number of seconds for which the empty board stays visible.</param>
/// <param name="PopUpName">The first popup; null to skip stars and piggy bank.</param>
public readonly record struct WinRoute(float MaxPause, string? PopUpName, bool FillsPiggyBank)
{
    /// <param name="level">The player's level in the main mode before the win, counted from 1.</param>
    public static WinRoute After(int level) => level switch
    {
        < Constant.LvUnlockMultiStar - 1 => new(0.5f, null, FillsPiggyBank: false),
        < Constant.LvUnlockMultiStar => new(1.25f, null, FillsPiggyBank: false),
        < Constant.LvUnlockPiggyBank => new(1.25f, StateStarMultiple.Id, FillsPiggyBank: false),
        // A closed store would never sell the coins in the bank.
        _ when !FirebaseRemoteConfigMgr.HasStore => new(1.25f, StateStarMultiple.Id, FillsPiggyBank: false),
        _ => new(1.25f, StatePiggyBankAnimation.Id, FillsPiggyBank: true),
    };
}
