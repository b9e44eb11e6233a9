using Trillium.App;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Buys the coins in the piggy bank.</summary>
public sealed class BreakButton : BuyButton
{
    public BreakButton() : base("Piggy Bank")
    {
        Content = () => [Reward.Coins(PiggyBankController.GetPiggybankProgress())];
        Beside = PiggyBankController.OnBought;
        Refusal = () => PiggyBankController.CanBuy() ? null : PiggyBankController.OpensAt;
    }
}
