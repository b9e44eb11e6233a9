using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Sells what the piggy bank holds, once that is worth it.</summary>
public sealed class StatePiggyBank : PopUp
{
    const string Product = "Piggy Bank";

    readonly Number amount;
    readonly ProgressBar bar;
    readonly Label text;
    readonly PushButton buy;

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
                buy = new("", Look.Leaf) { Y = 1010, Size = new(480, 176), OnClick = Buy },
            ],
        },
    ];

    public override void OnEnter(bool isAnimated)
    {
        var canBuy = PiggyBankController.CanBuy();
        PiggyBankFeature.OnSeen();
        amount.Value = PiggyBankController.GetPiggybankProgress();
        bar.Share = amount.Value / (float)PiggyBankController.Capacity;
        buy.Text = Game.Get<IStore>().Price(Product);
        buy.Family = canBuy ? Look.Leaf : Look.Off;
        text.Text = PiggyBankController.IsFull() ? "Piggy Bank is full\nBreak it now for Best Deal!"
            : canBuy ? "Break Piggy Bank to collect Golds or save more Golds \nfor Best Deal!"
            : "Add at least 3000 golds to the \nPiggy Bank to buy it at \na Great Deal!";
        Sounds.I.Play("Game Bonus_2_Points");
        base.OnEnter(isAnimated);
    }

    void Buy()
    {
        if (!PiggyBankController.CanBuy())
        {
            Hint.Show($"It opens from {PiggyBankController.BuyableFrom} coins on");
            return;
        }
        var shield = StateManager.I.EnableShield();
        Game.Get<IStore>().Buy(Product, purchase =>
        {
            shield.Dispose();
            if (purchase == Purchase.Obtained) Break();
            else if (purchase == Purchase.Failed) Hint.Show("PURCHASE FAILED");
        });
    }

    void Break()
    {
        var coins = PiggyBankController.GetPiggybankProgress();
        PiggyBankController.OnBought();
        Stock.Coins.Change(coins, Product);
        Close();
        Rewards.Show(Reward.Coins(coins));
    }
}
