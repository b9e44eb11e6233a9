using Trillium.Engine;
using Trillium.Kit;
using Trillium.Tracking;

namespace Trillium.Object3D;

/// <summary>Shows how something on the table works, over and over, while the game stands still.</summary>
public sealed class StateVideoTutorial : PopUp
{
    /// <summary>The table is seen for a moment before its clock goes on.</summary>
    const float Rest = 0.5f;

    readonly VideoTutorial tutorial;

    public StateVideoTutorial(VideoTutorial tutorial)
    {
        this.tutorial = tutorial;
        var video = tutorial.Video();
        video.Y = 560;
        Children =
        [
            Panel = new Panel(tutorial.Title)
            {
                Y = 960, Size = new(960, 1320),
                Children =
                [
                    video,
                    new Label(tutorial.Text, Look.Text with { Size = 48 }) { Y = 972, Size = new(800, 130) },
                    new PushButton("GOT IT", Look.Honey) { Y = 1150, Size = new(470, 172), OnClick = Close },
                ],
            },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Gameplay.I.Mode.Pause();
        tutorial.DidShow = true;
        Sounds.I.Play("Correct");
        TrackingManager.I.TrackEvent(tutorial.Event);
    }

    public override void OnExit(bool isAnimated)
    {
        base.OnExit(isAnimated);
        var mode = Gameplay.I.Mode;
        Game.Scope.AfterReal(Rest, () =>
        {
            // Whoever has opened something else by then goes on when that closes.
            if (!StateManager.I.IsPopUpShowing) mode.UnPause();
        });
    }

    /// <summary>A hasty finger must not skip what is said only once.</summary>
    public override void OnKeyBack() { }
}
