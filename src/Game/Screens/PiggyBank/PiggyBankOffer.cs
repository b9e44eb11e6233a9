using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Offers the piggy bank in the moment in which its coins are needed most.</summary>
public sealed class PiggyBankOffer : Box
{
    const int FromLevel = 5;
    const float FillDelay = 0.4f, FillTime = 0.5f;

    readonly Number amount;
    readonly ProgressBar bar;

    public PiggyBankOffer() : base("piggy bank offer")
    {
        Size = new(1000, 250);
        Active = FirebaseRemoteConfigMgr.PiggyBanner && PiggyBankController.CanBuy() && Checkout.I.IsOpen
            && GameData.GetCurrentLevel() + 1 >= FromLevel;
        Children =
        [
            new SoftShadow(),
            new Skin("kit/cell-chosen"),
            new Box
            {
                Anchor = Anchor.Fill, Size = new(-42, -58), Y = -8, Clips = true,
                Children = [new Rays { Position = new(-350, 112), Zoom = 0.5f }],
            },
            new Image("kit/piggy") { Position = new(-350, 102), Size = new(218, 218) },
            new Row
            {
                Position = new(-46, 72), Gap = 12,
                Children = [new Image("kit/coin") { Size = new(78, 78) }, amount = new(Look.Title(Look.Honey, 74)) { Hugs = true }],
            },
            bar = new(Look.Petal) { Position = new(-46, 164), Size = new(340, 56) },
            new BreakButton { Position = new(310, 116), Size = new(310, 150), Obtained = TakeOut },
        ];
    }

    protected override void OnStart()
    {
        var coins = PiggyBankController.GetPiggybankProgress();
        bar.Text = $"{Number.Group(coins)} / {Number.Group(PiggyBankController.Capacity)}";
        bar.FillTo(coins / (float)PiggyBankController.Capacity, FillTime).After(FillDelay);
        Scope.After(FillDelay, () => amount.CountTo(coins));
    }

    void TakeOut(IReadOnlyList<Reward> coins)
    {
        bar.FillTo(0, FillTime);
        amount.CountTo(0);
        Rewards.Show(amount, coins);
        this.ScaleTo(0, 0.3f).With(Ease.InBack).After(0.8f).Then(() => Active = false);
    }
}
