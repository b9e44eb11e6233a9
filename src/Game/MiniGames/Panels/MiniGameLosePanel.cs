using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>The small game is lost for good; it can be played again from its start.</summary>
public sealed class MiniGameLosePanel : MiniGamePanel
{
    public MiniGameLosePanel(int prize, Action restart, Action leave) : base("It Got Away", Look.Berry) => Children =
    [
        new Label($"The {prize} coins are gone with it.\nLook again?", Look.Text with { Size = 42 }) { Y = 44, Size = new(800, 110) },
        new PushButton("PLAY AGAIN", Look.Honey) { Y = 184, Size = new(510, 154), OnClick = restart },
        new PushButton("HOME", Look.Sky) { Y = 322, Size = new(280, 100), OnClick = leave },
    ];
}
