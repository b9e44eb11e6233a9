using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>The small game is lost for good; it can be played again from its start.</summary>
public sealed class MiniGameLosePanel : MiniGamePanel
{
    public MiniGameLosePanel(MiniGame game, int prize, Action restart, Action leave) : base(game.LostTitle, Look.Berry) => Children =
    [
        new Label(game.Farewell(prize), Look.Text with { Size = 42 }) { Y = 44, Size = new(800, 110) },
        new PushButton("PLAY AGAIN", Look.Honey) { Y = 184, Size = new(510, 154), OnClick = restart },
        new PushButton("HOME", Look.Sky) { Y = 322, Size = new(280, 100), OnClick = leave },
    ];
}
