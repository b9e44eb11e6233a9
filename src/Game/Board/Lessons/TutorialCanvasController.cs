using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The text panel of a lesson, with an optional button to continue, and the pointing hand.</summary>
public sealed class TutorialCanvasController : Canvas
{
    const float FadeTime = 0.15f, GrowTime = 0.3f, HiddenZoom = 0.3f;

    /// <summary>Padding of the text, and the height that the button adds.</summary>
    const float PaddingX = 62, PaddingY = 44, ButtonHeight = 128;

    /// <summary>Maximum width of the text. Above the dock, the panel leaves space for the animal in the background.</summary>
    const float MaxWidth = 780, MaxWidthBesideAnimal = 590, LeftBesideAnimal = 18;

    readonly Box panel;
    readonly Label label;
    (string Text, float Bottom)? shown;

    public TutorialCanvasController() : base("Lesson")
    {
        Layer = Layers.BoardControls + 1;
        Children =
        [
            panel = new("Sheet")
            {
                Pivot = new(0.5f, 1), Alpha = 0,
                Children =
                [
                    new SoftShadow(),
                    new Skin(SeasonArt.FindPicture("level/tutorial-panel")),
                    label = new("", Look.Text with { Size = 38 }) { Pivot = new(0.5f, 0), Y = PaddingY, Wraps = true, AutoSize = true },
                    Next = new("CONTINUE", Look.Leaf) { Anchor = Anchor.Bottom, Y = -88, Size = new(340, 122), Active = false },
                ],
            },
            Hand = new(),
        ];
    }

    /// <summary>Y coordinate of the panel's bottom edge if the panel is above the dock.</summary>
    public static float BottomAboveDock => 1457 - LevelScaler.BottomOffset;
    /// <summary>Y coordinate of the panel's bottom edge if the panel covers the empty dock.</summary>
    public static float BottomOnDock => 1622 - LevelScaler.BottomOffset;

    public PointingHand Hand { get; }

    /// <summary>Button to continue, for lessons that ask for no other action.</summary>
    public PushButton Next { get; }

    /// <summary>Shows a text in a panel whose bottom edge has this Y coordinate.</summary>
    public void SetTutorialText(string text, float bottom)
    {
        // Do not repeat the animation if the next step of a lesson has the same text.
        if (shown == (text, bottom)) return;
        shown = (text, bottom);
        var isBesideAnimal = bottom == BottomAboveDock;
        (label.Text, label.Width) = (text, isBesideAnimal ? MaxWidthBesideAnimal : MaxWidth);
        var textSize = label.Layout.Size;
        panel.Size = textSize + new Vector2(2 * PaddingX, 2 * PaddingY + (Next.Active ? ButtonHeight : 0));
        panel.KillTweens();
        panel.Position = new(isBesideAnimal ? LeftBesideAnimal + (panel.Width - DesignSize.X) / 2 : 0, bottom);
        panel.Zoom = HiddenZoom;
        panel.FadeTo(1, FadeTime);
        panel.ScaleTo(1, GrowTime).With(Ease.OutBack);
    }

    public void Hide()
    {
        shown = null;
        Hand.Hide();
        panel.KillTweens();
        panel.FadeTo(0, FadeTime).Then(() => Next.Active = false);
        panel.ScaleTo(HiddenZoom, GrowTime);
    }
}
