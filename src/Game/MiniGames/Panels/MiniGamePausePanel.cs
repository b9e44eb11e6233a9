using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.MiniGames;

/// <summary>The pause menu of a mini game.</summary>
public sealed class MiniGamePausePanel : MiniGamePanel
{
    /// <param name="isUndecided">Whether the player can still win or lose the game, and gives it up by leaving or restarting it.</param>
    public MiniGamePausePanel(bool isUndecided, Action onResume, Action onRestart, Action onLeave) : base("Paused", Look.Sky) => Children =
    [
        new SoundSwitches { Y = 72, Zoom = 0.76f },
        new PushButton("HOME", Look.Petal) { Position = new(-292, 238), Size = new(236, 100), OnClick = onLeave },
        new PushButton("RESUME", Look.Honey) { Y = 238, Size = new(330, 120), OnClick = onResume },
        new PushButton("RESTART", Look.Sky) { Position = new(292, 238), Size = new(236, 100), OnClick = onRestart },
        new Label("HOME and RESTART give up this game", Look.Text with { Size = 32 }) { Y = 336, AutoSize = true, Active = isUndecided },
    ];
}
