using Trillium.App;

namespace Trillium.Screens;

/// <summary>What follows a won level. The first ones lead straight on; stars and the piggy bank come in as the player gets to know them.</summary>
/// <param name="Delay">How long the empty board is looked at.</param>
/// <param name="PopUp">The first popup; null for the one that tells how far the next tiles are.</param>
public readonly record struct WinRoute(float Delay, string? PopUp, bool FillsPiggyBank)
{
    /// <param name="level">The level just won, as the player sees it, from 1.</param>
    public static WinRoute After(int level) => level switch
    {
        < Constant.LvUnlockMultiStar - 1 => new(0.5f, null, FillsPiggyBank: false),
        < Constant.LvUnlockMultiStar => new(1.25f, null, FillsPiggyBank: false),
        < Constant.LvUnlockPiggyBank => new(1.25f, StateStarMultiple.Id, FillsPiggyBank: false),
        _ => new(1.25f, StatePiggyBankAnimation.Id, FillsPiggyBank: true),
    };
}
