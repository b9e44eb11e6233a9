using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>Panel shown when a mini game is finally lost. Offers to play again.</summary>
public sealed class MiniGameLosePanel : MiniGamePanel
{
    public MiniGameLosePanel(MiniGame game, int prize, Action onRestart, Action onLeave) : base(game.LostTitle, Look.Berry) => Children =
    [
        new Label(game.GetLossText(prize), Look.Text with { Size = 42 }) { Y = 44, Size = new(800, 110) },
        new PushButton("PLAY AGAIN", Look.Honey) { Y = 184, Size = new(510, 154), OnClick = onRestart },
        new PushButton("HOME", Look.Sky) { Y = 322, Size = new(280, 100), OnClick = onLeave },
    ];
}
