using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>Panel shown before a mini game starts, with an instruction and the prize.</summary>
public sealed class MiniGameStartPanel : MiniGamePanel
{
    public MiniGameStartPanel(MiniGamePath game, int prize, Action onPlay, Action onSkip) : base(game.GameName, Look.Sky)
    {
        HasCloseButton = true;
        Children =
        [
            new Row
            {
                Y = 38, Gap = 20,
                Children =
                [
                    new Label(game.Invitation, Look.Text with { Size = 46 }) { AutoSize = true },
                    new Image("kit/coin") { Size = new(78, 78) },
                    new Label($"+{NumberLabel.GroupThousands(prize)}", Look.Title(Look.Honey, 62)) { AutoSize = true },
                ],
            },
            new PushButton("PLAY", Look.Honey) { Y = 180, Size = new(490, 164), FontSize = 84, OnClick = onPlay },
            new PushButton("SKIP", Look.Petal) { Y = 322, Size = new(280, 100), OnClick = onSkip },
        ];
    }
}
