using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.MiniGames;

/// <summary>The pause menu of a mini game.</summary>
public sealed class MiniGamePausePanel : MiniGamePanel
{
    public MiniGamePausePanel(Action onResume, Action onRestart, Action onLeave) : base("Paused", Look.Sky) => Children =
    [
        new SoundSwitches { Y = 96, Zoom = 0.9f },
        new PushButton("HOME", Look.Petal) { Position = new(-292, 296), Size = new(236, 100), OnClick = onLeave },
        new PushButton("RESUME", Look.Honey) { Y = 296, Size = new(330, 130), OnClick = onResume },
        new PushButton("RESTART", Look.Sky) { Position = new(292, 296), Size = new(236, 100), OnClick = onRestart },
    ];
}
