using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>Shows the prize, which has already been paid, and offers to double it for a video.</summary>
public sealed class MiniGameWinPanel : MiniGamePanel
{
    readonly Label amount;
    readonly ButtonPair buttons;

    public MiniGameWinPanel(MiniGame game, int prize, Action claim, Action claimTwice) : base(game.WonTitle, Look.Petal)
    {
        Children =
        [
            new Row
            {
                Y = 62, Gap = 22,
                Children =
                [
                    new Image("kit/coin") { Size = new(112, 112) },
                    amount = new($"+{prize}", Look.Title(Look.Honey, 98)) { AutoSize = true },
                ],
            },
            buttons = new(
                new VideoButton("CLAIM X2") { Size = new(490, 166), FontSize = 62, IsHiddenUntilReady = true, OnClick = claimTwice },
                new PushButton("CLAIM", Look.Leaf) { Size = new(300, 136), OnClick = claim }) { Y = 236, IsVideoLast = true },
        ];
    }

    /// <summary>Shows the doubled prize.</summary>
    public Tween ShowDoubled(int prize)
    {
        buttons.Active = false;
        amount.Text = $"+{prize}";
        Sounds.I.Play("Game Bonus_2_Points");
        Sparkles.EmitMany(amount);
        return amount.Punch(0.5f, 0.5f);
    }
}
