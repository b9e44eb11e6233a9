using Trillium.Engine;
using Trillium.Kit;
using Trillium.Tracking;

namespace Trillium.Object3D;

/// <summary>Popup that explains a feature of the 3D table with a looping animation.</summary>
public sealed class StateVideoTutorial : PopUp
{
    readonly TableLesson lesson;

    public StateVideoTutorial(TableLesson lesson)
    {
        this.lesson = lesson;
        var animation = lesson.CreateAnimation();
        animation.Y = 560;
        Children =
        [
            Panel = new Panel(lesson.Title)
            {
                Y = 960, Size = new(960, 1320),
                Children =
                [
                    animation,
                    new Label(lesson.Text, Look.Text with { Size = 44 }) { Y = 972, Size = new(800, 130) },
                    new PushButton("GOT IT", Look.Honey) { Y = 1150, Size = new(470, 172), OnClick = Close },
                ],
            },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        lesson.WasShown = true;
        Sounds.I.Play("Correct");
        TrackingManager.I.TrackEvent(lesson.Event);
    }

    /// <summary>Does nothing, so that a hasty player does not skip a lesson that is shown only once.</summary>
    public override void OnKeyBack() { }
}
