using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Row below the popup of a lost level, which sells the coins in the piggy bank.</summary>
public sealed class PiggyBankOffer : Box
{
    const int MinLevel = 5;

    readonly NumberLabel amountLabel;

    public PiggyBankOffer() : base("piggy bank offer")
    {
        Size = new(820, 124);
        Active = FirebaseRemoteConfigMgr.PiggyBanner && PiggyBankController.CanBuy() && Checkout.I.IsOpen
            && GameData.LevelNumber >= MinLevel;
        Children =
        [
            new SoftShadow(),
            new Skin("kit/piggy-line"),
            new Image("kit/piggy") { Anchor = Anchor.Left, Position = new(78, -8), Size = new(132, 132) },
            new Box
            {
                Anchor = Anchor.Left, X = 326, Size = new(340, 60),
                Children =
                [
                    new Row
                    {
                        Anchor = Anchor.Center, Gap = 12, ShrinksToFit = true,
                        Children =
                        [
                            amountLabel = new(Look.Text with { Weight = FontWeight.ExtraBold })
                            {
                                AutoSize = true, Value = PiggyBankController.GetPiggybankProgress(),
                            },
                            new Label("coins saved", Look.Text) { AutoSize = true },
                        ],
                    },
                ],
            },
            new BreakButton { Anchor = Anchor.Right, X = -166, Size = new(290, 106), OnObtained = ShowCoins },
            new StoreTermsLabel { Style = Look.LightText with { Size = 32 }, Anchor = Anchor.Bottom, Y = 32, Size = new(780, 44) },
        ];
    }

    void ShowCoins(IReadOnlyList<Reward> coins)
    {
        amountLabel.CountTo(0);
        Rewards.Show(amountLabel, coins);
        this.ScaleTo(0, 0.3f).With(Ease.InBack).After(0.8f).Then(() => Active = false);
    }
}
