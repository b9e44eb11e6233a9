using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Popup that sells the coins in the piggy bank, once there are enough.</summary>
public sealed class StatePiggyBank : PopUp
{
    public const string Id = "StatePiggyBank";

    static readonly Emitter shards = new("effects/shard-rose")
    {
        Burst = 16, Lifetime = (0.6f, 1), Offset = (30, 170), Speed = (300, 1000), Drag = 1, Acceleration = new(0, 2200), Size = (50, 150),
        Spin = (-400, 400),
    };

    readonly PiggyBank piggyBank = new() { Zoom = 1.3f };
    readonly NumberLabel amountLabel;
    readonly ProgressBar bar;
    readonly Label hintLabel;

    public StatePiggyBank() => Children =
    [
        new Rays { Y = 500 },
        Panel = new Panel("Piggy Bank")
        {
            Y = 1080, Size = new(900, 1050), OnClose = Close, Hero = piggyBank,
            Children =
            [
                new Row
                {
                    Y = 300, Gap = 14,
                    Children = [new Image("kit/coin") { Size = new(90, 90) }, amountLabel = new(Look.Title(Look.Honey, 84)) { AutoSize = true }],
                },
                bar = new() { Y = 410, Size = new(640, 80) },
                hintLabel = new("", Look.Text) { Y = 550, Size = new(680, 150), Wraps = true },
                new BreakButton { Y = 755, Size = new(530, 194), ShowsTerms = true, OnObtained = ShowCoins },
            ],
        },
    ];

    public override void OnEnter(bool isAnimated)
    {
        PiggyBankFeature.OnSeen();
        amountLabel.Value = PiggyBankController.GetPiggybankProgress();
        bar.Progress = amountLabel.Value / (float)PiggyBankController.Capacity;
        hintLabel.Text = PiggyBankController.IsFull() ? Checkout.I.IsOpen ? "Piggy Bank is full\nBreak it now for Best Deal!" : "Piggy Bank is full"
            : PiggyBankController.CanBuy() ? "Break Piggy Bank to collect Golds or save more Golds \nfor Best Deal!"
            : PiggyBankController.OpensAtText;
        Sounds.I.Play("Game Bonus_2_Points");
        base.OnEnter(isAnimated);
    }

    void ShowCoins(IReadOnlyList<Reward> coins) => Run(BreakBank(coins));

    /// <summary>Breaks the bank and lets its coins fly to the counter. They have been granted already.</summary>
    IEnumerator<Wait> BreakBank(IReadOnlyList<Reward> coins)
    {
        using (StateManager.I.EnableShield()) yield return Wait.Seconds(piggyBank.Play("full"));
        Sounds.I.Play("crateCrackSound");
        var middle = piggyBank.CanvasArea.Center;
        piggyBank.Active = false;
        Overlay.I.Add(new Particles(shards)).CanvasPosition = middle;
        Close();
        Rewards.Show(middle, [.. coins]);
    }
}
