using Trillium.App;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Collects coins for won levels and sells them together, once there are enough.</summary>
public sealed class PiggyBankFeature : Feature
{
    /// <summary>Key of the date on which the popup last showed a bank that could be bought.</summary>
    const string LastOfferKey = "AutoShowPiggyBank";

    /// <summary>Whether the bank was already full before the last level was won.</summary>
    public bool WasFull { get; private set; }

    public override HomeButton Button =>
        new(() => IconAnimator.AddTo(HomeIcons.PiggyBank()), "Piggy Bank", () => StateManager.I.LoadPopup(StatePiggyBank.Id))
        {
            IsOnRightSide = true,
            IsShown = () => GameData.LevelNumber >= Constant.LvUnlockPiggyBank
                && (FirebaseRemoteConfigMgr.HasStore || PiggyBankController.GetPiggybankProgress() > 0),
            Text = () => PiggyBankController.IsFull() ? "Full" : NumberLabel.GroupThousands(PiggyBankController.GetPiggybankProgress()),
        };

    /// <summary>Opens the piggy bank's popup automatically, at most once a day.</summary>
    public override IEnumerable<HomeStep> HomeSteps =>
    [
        HomeStep.ForPopUp(PiggyBankController.IsFull() ? HomeStepKind.FullPiggyBank : HomeStepKind.PiggyBank,
            () => PiggyBankController.CanBuy() && Checkout.I.IsOpen && TimeServerManager.Throttle.IsNewDay(LastOfferKey), StatePiggyBank.Id),
    ];

    /// <summary>Called when the popup opens. If the bank can be bought, the popup does not open by itself again on the same day.</summary>
    public static void OnSeen()
    {
        if (PiggyBankController.CanBuy()) TimeServerManager.Throttle.RecordNow(LastOfferKey);
    }

    public override void OnLevelEnd(LevelResult result)
    {
        if (!result.IsWon || !WinRoute.After(result.Level).FillsPiggyBank) return;
        WasFull = PiggyBankController.IsFull();
        PiggyBankController.IncreaseProgress(PiggyBankController.CoinsPerLevel);
    }
}
