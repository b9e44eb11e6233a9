using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Tracking;

namespace Trillium.Screens;

/// <summary>Popup shown when a lost level is not continued: try again or go home.</summary>
public sealed class StateFail : PopUp
{
    public const string Id = "Fail";

    readonly Panel panel;
    readonly PanelAnimal animal;
    readonly PackProgress progress;

    public StateFail() => Children =
    [
        Panel = panel = new("", Look.Berry)
        {
            Y = 1020, Size = new(900, 1220),
            Hero = animal = new(Gameplay.I.Mode.Place),
            Children =
            [
                new Row
                {
                    Y = 695, Size = new(740, 980), IsVertical = true, DistributesEvenly = true,
                    Children =
                    [
                        new Label(Gameplay.I.Mode.IsNearlyWon ? "So close! Try again?" : "Try again?", Look.Text with { Size = 48 })
                        {
                            AutoSize = true,
                        },
                        progress = new() { Active = Gameplay.I.IsMainMode && NewPackController.HasObjectToUnlock() },
                        Gameplay.I.Mode.BuildProgress(isWon: false) ?? new Box { Active = false },
                        new PushButton("TRY AGAIN", Look.Honey) { Size = new(530, 194), OnClick = Restart },
                        Features.I.ReasonToGoHome is { } reason
                            ? new Label(reason, Look.Text with { Size = 40 }) { Size = new(700, 44), ShrinksToFit = true }
                            : new Box { Active = false },
                        new PushButton("HOME", Look.Sky) { Size = new(340, 125), OnClick = GoHome },
                    ],
                },
            ],
        },
    ];

    public override void OnEnter(bool isAnimated)
    {
        progress.Refresh();
        Sounds.I.Play("Fail", 0.7f);
        panel.Ribbon.Title = Gameplay.I.Mode.Title;
        base.OnEnter(isAnimated);
        animal.React(AnimalMood.Lost);
    }

    public override void OnKeyBack() => GoHome();

    static void Restart() => Gameplay.I.Mode.Enter(() => InterstitialGate.ShowIfDue("LoseRestart", () =>
    {
        TrackingManager.I.TrackEvent("Fail_Restart");
        LevelFlow.I.Restart("replay", "replay");
    }));

    static void GoHome() => InterstitialGate.ShowIfDue("LoseHome", LevelFlow.I.GoHome);
}
