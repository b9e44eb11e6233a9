using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>How far the next tiles are.</summary>
public sealed class PackProgress : Box
{
    const float GrowDelay = 0.2f, GrowTime = 0.5f;

    readonly Label figure = new("", Look.Title(Look.Petal, 34)) { Anchor = Anchor.Center, Y = 18 };
    readonly Label sentence;
    readonly ProgressBar bar;

    public PackProgress()
    {
        Size = new(700, 390);
        Children =
        [
            new FannedTiles(Covered(Look.Petal), Covered(Look.Sky), Covered(Look.Berry)) { Pivot = new(0.5f, 0) },
            bar = new() { Y = 276, Size = new(680, 74), Head = new Image("kit/badge") { Size = new(120, 120), Children = [figure] } },
            sentence = new("", Look.Text with { Size = 36 }) { Y = 362, Size = new(700, 50), Shrinks = true },
        ];
    }

    static int Won => Math.Min(NewPackController.GetLevelProgressUnlockPack(), Needed);
    static int Needed => NewPackController.LevelsToUnlockNewObject();

    /// <summary>As it stands.</summary>
    public void Show()
    {
        Fill(Won / (float)Needed);
        sentence.Text = Won == 0
            ? "Let’s begin your progress!"
            : Percent(1 - Won / (float)Needed) + (NewPackController.NewTileUnlock > 1 ? " to unlock new tiles!" : " to unlock a new tile!");
    }

    /// <summary>As it stood before the last level, growing to where it stands.</summary>
    public void Grow(Action done)
    {
        Show();
        if (Won == 0)
        {
            done();
            return;
        }
        Fill((Won - 1f) / Needed);
        Scope.Change((Won - 1f) / Needed, Won / (float)Needed, GrowTime, Fill).After(GrowDelay).Then(done);
    }

    /// <summary>Whole percents, halves to the even one.</summary>
    public static string Percent(float share) => $"{MathF.Round(share * 100)}%";

    void Fill(float share)
    {
        bar.Share = share;
        // An empty bar has no end for the figure to ride on.
        (figure.Text, bar.Text) = (Percent(share), share == 0 ? Percent(0) : "");
    }

    static Func<float, Box> Covered(Family family) => width =>
        new Label("?", Look.Title(family, width * 0.66f) with { Top = family.Fresh, Bottom = family.Fresh })
        {
            Anchor = Anchor.Center, Y = -width * 0.04f,
        };
}
