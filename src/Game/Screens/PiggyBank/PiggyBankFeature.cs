using Trillium.App;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Takes coins for every won level, and sells them together once that is worth it.</summary>
public sealed class PiggyBankFeature : Feature
{
    /// <summary>The day on which the player last looked at a bank that could be bought.</summary>
    const string LastOffer = "AutoShowPiggyBank";

    /// <summary>The coins of the last level found no room any more.</summary>
    public bool WasFull { get; private set; }

    public override HomeDoor Door => new(() => IconLife.Wake(HomeIcons.PiggyBank()), "Piggy", () => StateManager.I.LoadPopup(StatePiggyBank.Id))
    {
        IsRight = true,
        IsShown = () => GameData.GetCurrentLevel() + 1 >= Constant.LvUnlockPiggyBank,
        Text = () => PiggyBankController.IsFull() ? "Full" : Number.Group(PiggyBankController.GetPiggybankProgress()),
    };

    /// <summary>Once a day, while it can be bought.</summary>
    public override IEnumerable<HomeStep> Steps =>
    [
        HomeStep.Of(HomeMoment.PiggyBank, () => PiggyBankController.CanBuy() && Checkout.I.IsOpen
            && TimeServerManager.Throttle.IsNewDay(LastOffer), StatePiggyBank.Id),
    ];

    public static void OnSeen()
    {
        if (PiggyBankController.CanBuy()) TimeServerManager.Throttle.Mark(LastOffer);
    }

    public override void OnLevelEnd(LevelResult result)
    {
        if (!result.IsWon || !WinRoute.After(result.Level).FillsPiggyBank) return;
        WasFull = PiggyBankController.IsFull();
        PiggyBankController.IncreaseProgress(PiggyBankController.CoinsPerLevel);
    }
}
