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
    /// <summary>Height of a warning with two lines, for which the panel need not grow, and the distance between them.</summary>
    const float NormalWarningHeight = 82, WarningGap = 14;

    public StatePause()
    {
        Label[] warnings = [.. FindWarnings().Select(text => new Label(text, Look.Text with { Size = 34 }) { Width = 530, Wraps = true, AutoSize = true })];
        var extraHeight = MathF.Max(0, warnings.Sum(warning => warning.Layout.Size.Y + WarningGap) - WarningGap - NormalWarningHeight);
        Children =
        [
            Panel = new Panel("Paused", Look.Sky)
            {
                Y = 1015 + extraHeight / 4, Size = new(900, 1210 + extraHeight), OnClose = Close,
                Hero = new PanelAnimal(Gameplay.I.Mode.Place),
                Children =
                [
                    new SoundSwitches { Y = 345 },
                    new PushButton("RESUME", Look.Honey) { Y = 584, Size = new(530, 194), OnClick = Close },
                    new PushButton("RESTART", Look.Sky) { Y = 768, Size = new(400, 147), OnClick = Restart },
                    new PushButton("HOME", Look.Petal) { Y = 924, Size = new(400, 147), OnClick = GoHome },
                    new Row { Y = 1074 + extraHeight / 2, Gap = WarningGap, IsVertical = true, Children = warnings },
                    new RoundButton("kit/star") { Position = new(290, 870), Active = RatingController.CanRate, OnClick = RatingController.Rate },
                ],
            },
        ];
    }

    /// <summary>Returns what the buttons would cost the player: the level, and wins in a row. HOME keeps those that count for an award.</summary>
    static IEnumerable<string> FindWarnings()
    {
        if (!Gameplay.I.Mode.HasPlayerActed) yield break;
        var bonus = Features.I.Collect(feature => (feature as TournamentGameEvent)?.BonusAtStake).FirstOrDefault();
        yield return bonus is not null && Gameplay.I.IsMainMode ? $"{Gameplay.I.Mode.LeaveWarning} and {bonus}" : Gameplay.I.Mode.LeaveWarning;
        // The warning of a game on the table also mentions the window, which does not end the bonus.
        if (bonus is not null && !Gameplay.I.IsMainMode) yield return $"HOME and RESTART end {bonus}";
        if (PlayServicesController.StreakAtStake is { } streak) yield return $"RESTART ends {streak}";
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
