using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>What a lesson says and shows: a sheet as high as its words, with a way to go on where one is needed, and the hand.</summary>
public sealed class TutorialCanvasController : Canvas
{
    const float FadeTime = 0.15f, GrowTime = 0.3f, Small = 0.3f;

    /// <summary>Beside the words, above and below them, and what the button adds.</summary>
    const float Aside = 62, Above = 44, ButtonRoom = 128;

    /// <summary>How wide the words may run: usually, and before the dock, where the animal of the place looks out on the right.</summary>
    const float Widest = 780, WidestBesideAnimal = 590, LeftBesideAnimal = 18;

    readonly Box sheet;
    readonly Label title;

    public TutorialCanvasController() : base("Lesson")
    {
        Layer = Layers.BoardControls + 1;
        Children =
        [
            sheet = new("Sheet")
            {
                Pivot = new(0.5f, 1), Alpha = 0,
                Children =
                [
                    new SoftShadow(),
                    new Skin(SeasonArt.Of("level/tutorial-panel")),
                    title = new("", Look.Text with { Size = 38 }) { Pivot = new(0.5f, 0), Y = Above, Wraps = true, Hugs = true },
                    Next = new("CONTINUE", Look.Leaf) { Anchor = Anchor.Bottom, Y = -88, Size = new(340, 122), Active = false },
                ],
            },
            Hand = new(),
        ];
    }

    /// <summary>Where a sheet stands before the dock, and where it lies over it: for the time before any tile does.</summary>
    public static float OverDock => 1412 - LevelScaler.Lift;
    public static float OnDock => 1622 - LevelScaler.Lift;

    public PointingHand Hand { get; }

    /// <summary>For lessons that are only read.</summary>
    public PushButton Next { get; }

    /// <summary>Says something.</summary>
    /// <param name="foot">The height of the canvas on which the sheet stands.</param>
    public void SetTutorialText(string text, float foot)
    {
        var isBesideAnimal = foot == OverDock;
        (title.Text, title.Width) = (text, isBesideAnimal ? WidestBesideAnimal : Widest);
        var words = title.Layout.Size;
        sheet.Size = words + new Vector2(2 * Aside, 2 * Above + (Next.Active ? ButtonRoom : 0));
        sheet.KillTweens();
        sheet.Position = new(isBesideAnimal ? LeftBesideAnimal + (sheet.Width - DesignSize.X) / 2 : 0, foot);
        sheet.Zoom = Small;
        sheet.FadeTo(1, FadeTime);
        sheet.ScaleTo(1, GrowTime).With(Ease.OutBack);
    }

    /// <summary>Takes it all away.</summary>
    public void Hide()
    {
        Hand.Hide();
        sheet.KillTweens();
        sheet.FadeTo(0, FadeTime).Then(() => Next.Active = false);
        sheet.ScaleTo(Small, GrowTime);
    }
}
