using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.MiniGames;

/// <summary>The pause menu.</summary>
public sealed class MiniGamePausePanel : MiniGamePanel
{
    public MiniGamePausePanel(Action resume, Action restart, Action leave) : base("Paused", Look.Sky) => Children =
    [
        new SoundSwitches { Y = 96, Zoom = 0.9f },
        new PushButton("HOME", Look.Petal) { Position = new(-292, 296), Size = new(236, 100), OnClick = leave },
        new PushButton("RESUME", Look.Honey) { Y = 296, Size = new(330, 130), OnClick = resume },
        new PushButton("RESTART", Look.Sky) { Position = new(292, 296), Size = new(236, 100), OnClick = restart },
    ];
}
