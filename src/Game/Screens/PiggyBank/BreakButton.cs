using Trillium.App;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Button that buys the coins in the piggy bank, which breaks it.</summary>
public sealed class BreakButton : BuyButton
{
    public BreakButton() : base("Piggy Bank")
    {
        GetContent = () => [Reward.Coins(PiggyBankController.GetPiggybankProgress())];
        GrantExtras = PiggyBankController.OnBought;
        GetUnavailableReason = () => PiggyBankController.CanBuy() ? null : PiggyBankController.OpensAtText;
    }
}
