using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Shows the progress towards the next new tiles.</summary>
public sealed class PackProgress : Box
{
    const float GrowDelay = 0.2f, GrowTime = 0.5f;

    readonly Label percentLabel = new("", Look.Title(Look.Petal, 34)) { Anchor = Anchor.Center, Y = 18 };
    readonly Label hintLabel;
    readonly ProgressBar bar;

    public PackProgress()
    {
        Size = new(700, 390);
        Children =
        [
            new FannedTiles(CreateQuestionMark(Look.Petal), CreateQuestionMark(Look.Sky), CreateQuestionMark(Look.Berry)) { Pivot = new(0.5f, 0) },
            bar = new() { Y = 276, Size = new(680, 74), Head = new Image("kit/badge") { Size = new(120, 120), Children = [percentLabel] } },
            hintLabel = new("", Look.Text with { Size = 36 }) { Y = 362, Size = new(700, 50), ShrinksToFit = true },
        ];
    }

    static int WonLevels => Math.Min(NewPackController.GetLevelProgressUnlockPack(), RequiredLevels);
    static int RequiredLevels => NewPackController.LevelsToUnlockNewObject();

    public void Refresh()
    {
        Fill(WonLevels / (float)RequiredLevels);
        hintLabel.Text = WonLevels == 0
            ? "Let’s begin your progress!"
            : FormatPercent(1 - WonLevels / (float)RequiredLevels)
                + (NewPackController.NewTileUnlock > 1 ? " to unlock new tiles!" : " to unlock a new tile!");
    }

    /// <summary>Animates the progress made by the last level.</summary>
    public void AnimateLastLevel(Action onCompleted)
    {
        Refresh();
        if (WonLevels == 0)
        {
            onCompleted();
            return;
        }
        // Not 0, because an empty bar shows its text at another place.
        var start = MathF.Max(0.001f, (WonLevels - 1f) / RequiredLevels);
        Fill(start);
        Scope.Change(start, WonLevels / (float)RequiredLevels, GrowTime, Fill).After(GrowDelay).Then(onCompleted);
    }

    /// <summary>Formats a fraction as whole percents.</summary>
    public static string FormatPercent(float fraction) => $"{MathF.Round(fraction * 100)}%";

    void Fill(float fraction)
    {
        bar.Progress = fraction;
        // percentLabel moves with the end of the filled part. An empty bar has no such part, so it shows its own text.
        (percentLabel.Text, bar.Text) = (FormatPercent(fraction), fraction == 0 ? FormatPercent(0) : "");
    }

    static Func<float, Box> CreateQuestionMark(ColorFamily family) => width =>
        new Label("?", Look.Title(family, width * 0.66f) with { Top = family.Fresh, Bottom = family.Fresh })
        {
            Anchor = Anchor.Center, Y = -width * 0.04f,
        };
}
