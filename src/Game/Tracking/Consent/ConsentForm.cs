using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tracking;

/// <summary>Asks the player for consent to analytics while the game loads. Covers the whole screen.</summary>
sealed class ConsentForm : Canvas
{
    const float FadeTime = 0.3f;

    readonly Action<bool> onAnswered;
    readonly Panel panel;
    IDisposable? inputBlock;

    /// <param name="onAnswered">Called once, with whether the player agrees.</param>
    public ConsentForm(Action<bool> onAnswered) : base("Consent")
    {
        this.onAnswered = onAnswered;
        Layer = Layers.Page;
        AppearsWhole = true;
        Alpha = 0;
        Children =
        [
            new BlurredBackground(),
            panel = new("One Question", Look.Sky)
            {
                Y = 1050, Size = new(900, 900), Zoom = 0.9f, Hero = new PanelAnimal(Places.I.Home),
                Children =
                [
                    new Label(PageText.Read("consent"), Look.Text with { Size = 42, LineHeight = 1.35f })
                    {
                        Y = 350, Size = new(720, 240), Wraps = true,
                    },
                    new PushButton("YES", Look.Leaf) { Y = 585, Size = new(480, 176), OnClick = () => Answer(true) },
                    new PushButton("NO, THANKS", Look.Sky) { Y = 750, Size = new(370, 125), OnClick = () => Answer(false) },
                ],
            },
        ];
    }

    protected override void OnCreate()
    {
        inputBlock = Game.Find<StateManager>()?.EnableShield();
        this.FadeTo(1, FadeTime);
        panel.ScaleTo(1, FadeTime).With(Ease.OutBack);
    }

    protected override void OnDestroy() => inputBlock?.Dispose();

    void Answer(bool isGranted)
    {
        AcceptsInput = false;
        onAnswered(isGranted);
        panel.ScaleTo(0.9f, GameState.FadeOutDuration);
        this.FadeTo(0, GameState.FadeOutDuration).Then(() => Destroy());
    }
}
