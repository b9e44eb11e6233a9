using Trillium.Ads;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Identity;
using Trillium.Kit;
using Trillium.Tracking;

namespace Trillium.Screens;

/// <summary>Popup shown while a level is paused: resume, restart or go home.</summary>
public sealed class StatePause : PopUp
{
    public StatePause() => Children =
    [
        Panel = new Panel("Paused", Look.Sky)
        {
            Y = 1015, Size = new(900, 1210), OnClose = Close,
            Hero = new PanelAnimal(Gameplay.I.Mode.Place),
            Children =
            [
                new SoundSwitches { Y = 345 },
                new PushButton("RESUME", Look.Honey) { Y = 584, Size = new(530, 194), OnClick = Close },
                new PushButton("RESTART", Look.Sky) { Y = 768, Size = new(400, 147), OnClick = Restart },
                new PushButton("HOME", Look.Petal) { Y = 924, Size = new(400, 147), OnClick = GoHome },
                new Label(LeaveWarning, Look.Text with { Size = 34 })
                {
                    Y = 1074, Size = new(530, 130), Wraps = true, Active = Gameplay.I.Mode.HasPlayerActed,
                },
                new RoundButton("kit/star") { Position = new(290, 870), Active = RatingController.CanRate, OnClick = RatingController.Rate },
            ],
        },
    ];

    /// <summary>Also mentions the bonus of a race. Games on the table have a longer warning, which leaves no space for it.</summary>
    static string LeaveWarning => Gameplay.I.IsMainMode
        && Features.I.Collect(feature => (feature as TournamentGameEvent)?.BonusAtStake).FirstOrDefault() is { } bonus
            ? $"{Gameplay.I.Mode.LeaveWarning} and {bonus}" : Gameplay.I.Mode.LeaveWarning;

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
