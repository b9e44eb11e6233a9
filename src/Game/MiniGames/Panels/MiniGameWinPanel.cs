using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>Panel that shows the prize of a mini game, which has already been paid, and offers to double it for a video.</summary>
public sealed class MiniGameWinPanel : MiniGamePanel
{
    readonly Label prizeLabel;
    readonly ButtonPair buttons;

    public MiniGameWinPanel(MiniGame game, int prize, Action onClaim, Action onClaimTwice) : base(game.WonTitle, Look.Petal)
    {
        Children =
        [
            new Row
            {
                Y = 62, Gap = 22,
                Children =
                [
                    new Image("kit/coin") { Size = new(112, 112) },
                    prizeLabel = new($"+{NumberLabel.GroupThousands(prize)}", Look.Title(Look.Honey, 98)) { AutoSize = true },
                ],
            },
            buttons = new(
                new VideoButton("CLAIM X2") { Size = new(490, 166), FontSize = 62, IsHiddenUntilReady = true, OnClick = onClaimTwice },
                new PushButton("CLAIM", Look.Leaf) { Size = new(300, 136), OnClick = onClaim }) { Y = 236, IsVideoLast = true },
        ];
    }

    public Tween ShowDoubled(int doubledPrize)
    {
        buttons.Active = false;
        prizeLabel.Text = $"+{NumberLabel.GroupThousands(doubledPrize)}";
        Sounds.I.Play("Game Bonus_2_Points");
        Sparkles.EmitMany(prizeLabel);
        return prizeLabel.Punch(0.5f, 0.5f);
    }
}
