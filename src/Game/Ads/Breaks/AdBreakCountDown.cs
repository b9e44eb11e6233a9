using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>A card that slides in from above the screen and counts down the seconds until an ad.</summary>
sealed class AdBreakCountDown : Canvas
{
    const float CardHeight = 140, ShownY = 92, HiddenY = -CardHeight, SlideTime = 1;
    const int CountdownSeconds = 6;

    readonly Card card;
    readonly Label countLabel;
    Routine? countdown;

    public AdBreakCountDown() : base("Ad break")
    {
        Layer = Layers.Banner;
        Children =
        [
            card = new()
            {
                Y = HiddenY, Size = new(640, CardHeight),
                Children =
                [
                    new Label("Take a break!", Look.Text with { Size = 46 }) { Anchor = Anchor.Center, X = -60 },
                    countLabel = new("", Look.Title(Look.Honey, 64)) { Anchor = Anchor.Right, X = -90 },
                ],
            },
        ];
    }

    /// <summary>Shows the card and starts the countdown. The returned routine ends when the countdown does.</summary>
    public Routine Show()
    {
        ResetAll(isAnimated: false);
        return countdown = Run(CountDown());
    }

    /// <summary>Stops the countdown and hides the card.</summary>
    public void ResetAll(bool isAnimated)
    {
        countdown?.Cancel();
        card.KillTweens();
        if (isAnimated) card.MoveYTo(HiddenY, SlideTime);
        else card.Y = HiddenY;
    }

    IEnumerator<Wait> CountDown()
    {
        card.MoveYTo(ShownY, SlideTime).With(Ease.OutBack);
        for (var secondsLeft = CountdownSeconds; secondsLeft > 0; secondsLeft--)
        {
            countLabel.Text = $"{secondsLeft}";
            yield return Wait.Seconds(1);
        }
    }
}
