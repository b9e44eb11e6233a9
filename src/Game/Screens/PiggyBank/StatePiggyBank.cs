using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Sells what the piggy bank holds, once that is worth it.</summary>
public sealed class StatePiggyBank : PopUp
{
    readonly Number amount;
    readonly ProgressBar bar;
    readonly Label text;

    public StatePiggyBank() => Children =
    [
        new Rays { Y = 700 },
        Panel = new Panel("Piggy Bank")
        {
            Y = 940, Size = new(900, 1180), OnClose = Close,
            Children =
            [
                new Image("kit/piggy") { Y = 390, Size = new(300, 300) },
                new Row
                {
                    Y = 590, Gap = 14,
                    Children = [new Image("kit/coin") { Size = new(90, 90) }, amount = new(Look.Title(Look.Honey, 84)) { Hugs = true }],
                },
                bar = new() { Y = 700, Size = new(640, 80) },
                text = new("", Look.Text) { Y = 835, Size = new(680, 150), Wraps = true },
                new BreakButton { Y = 1010, Size = new(480, 176), Obtained = TakeOut },
            ],
        },
    ];

    public override void OnEnter(bool isAnimated)
    {
        PiggyBankFeature.OnSeen();
        amount.Value = PiggyBankController.GetPiggybankProgress();
        bar.Share = amount.Value / (float)PiggyBankController.Capacity;
        text.Text = PiggyBankController.IsFull() ? "Piggy Bank is full\nBreak it now for Best Deal!"
            : PiggyBankController.CanBuy() ? "Break Piggy Bank to collect Golds or save more Golds \nfor Best Deal!"
            : $"Add at least {PiggyBankController.BuyableFrom} golds to the \nPiggy Bank to buy it at \na Great Deal!";
        Sounds.I.Play("Game Bonus_2_Points");
        base.OnEnter(isAnimated);
    }

    void TakeOut(IReadOnlyList<Reward> coins)
    {
        Close();
        Rewards.Show([.. coins]);
    }
}
