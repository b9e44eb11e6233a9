using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>What a lesson says and shows: a sheet with a sentence on it, a way to go on where one is needed, and the hand.</summary>
public sealed class TutorialCanvasController : Canvas
{
    const float FadeTime = 0.15f, GrowTime = 0.3f, Small = 0.3f;

    readonly Box sheet;
    readonly Label title;

    public TutorialCanvasController() : base("Lesson")
    {
        Layer = Layers.BoardControls + 1;
        Children =
        [
            sheet = new("Sheet")
            {
                Alpha = 0,
                Children =
                [
                    new Image("level/tutorial-panel")
                    {
                        Anchor = Anchor.Center, Size = new(960, 260),
                        Children =
                        [
                            new PicturePart(84, 40, 632, 150)
                            {
                                Children = [title = new("", Look.Text with { Size = 43 }) { Anchor = Anchor.Fill, Wraps = true }],
                            },
                        ],
                    },
                    Next = new("CONTINUE", Look.Leaf) { Anchor = Anchor.Center, Y = 220, Size = new(440, 161), Active = false },
                ],
            },
            Hand = new(),
        ];
    }

    public PointingHand Hand { get; }

    /// <summary>For lessons that are only read.</summary>
    public PushButton Next { get; }

    /// <summary>Says something at a height of the canvas.</summary>
    public void SetTutorialText(string text, float y)
    {
        title.Text = text;
        sheet.KillTweens();
        sheet.Y = y;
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
