using Trillium.Ads;
using Trillium.Engine;
using Trillium.Identity;
using Trillium.Kit;
using Trillium.Tracking;

namespace Trillium.Screens;

/// <summary>Popup shown while a level is paused: resume, restart or go home.</summary>
public sealed class StatePause : PopUp
{
    const float WarningHeight = 172;

    public StatePause()
    {
        var warning = new Label(Warning, Look.Text with { Size = 34 })
        {
            Width = 530, Wraps = true, AutoSize = true, Active = Gameplay.I.Mode.HasPlayerActed,
        };
        // The panel grows downward with a long warning.
        var extraHeight = warning.Active ? MathF.Max(0, warning.Layout.Size.Y - WarningHeight) : 0;
        warning.Y = 1092 + extraHeight / 2;
        Children =
        [
            Panel = new Panel("Paused", Look.Sky)
            {
                Y = 1030 + extraHeight / 2, Size = new(900, 1240 + extraHeight), OnClose = Close,
                Hero = new PanelAnimal(Gameplay.I.Mode.Place),
                Children =
                [
                    new SoundSwitches { Y = 345 },
                    new PushButton("RESUME", Look.Honey) { Y = 584, Size = new(530, 194), OnClick = Close },
                    new PushButton("RESTART", Look.Sky) { Y = 768, Size = new(400, 147), OnClick = Restart },
                    new PushButton("HOME", Look.Petal) { Y = 924, Size = new(400, 147), OnClick = GoHome },
                    warning,
                    new RoundButton("kit/star") { Position = new(290, 870), Active = RatingController.CanRate, OnClick = RatingController.Rate },
                ],
            },
        ];
    }

    /// <summary>What the player gives up by leaving or restarting the level.</summary>
    static string Warning
    {
        get
        {
            var costs = string.Join(" and ", Features.I.Collect(feature => feature.LeaveCost).Prepend(Gameplay.I.Mode.LeaveWarning));
            return PlayServicesController.StreakAtStake is { } streak ? $"{costs}. RESTART also ends {streak}." : costs;
        }
    }

    static void Restart() => Gameplay.I.Mode.Enter(() => InterstitialGate.ShowIfDue("PauseRestart", () =>
    {
        TrackingManager.I.TrackEvent("Pause_Restart");
        if (Gameplay.I.Mode.HasPlayerActed) PlayServicesController.OnLoseLevel();
        LevelFlow.I.Restart("restart", "fail");
    }, canBeFirst: false));

    static void GoHome() => InterstitialGate.ShowIfDue("PauseHome", () =>
    {
        TrackingManager.I.TrackLevelEnd(Gameplay.I.Mode.AnalyticsName, Gameplay.I.Level, success: false, seconds: 0, "fail");
        LevelFlow.I.GoHome();
    }, canBeFirst: false);
}
