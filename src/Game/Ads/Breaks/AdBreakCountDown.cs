using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Slides in from above and counts down the seconds until an ad.</summary>
sealed class AdBreakCountDown : Canvas
{
    const float CardHeight = 140, ShownY = 92, HiddenY = -CardHeight, SlideTime = 1;
    const int Seconds = 6;

    readonly Card card;
    readonly Label count;
    Routine? counting;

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
                    count = new("", Look.Title(Look.Honey, 64)) { Anchor = Anchor.Right, X = -90 },
                ],
            },
        ];
    }

    /// <summary>Returns a routine that ends with the countdown.</summary>
    public Routine Show()
    {
        ResetAll(isAnimated: false);
        return counting = Run(CountDown());
    }

    /// <summary>Stops the countdown and hides the card.</summary>
    public void ResetAll(bool isAnimated)
    {
        counting?.Cancel();
        card.KillTweens();
        if (isAnimated) card.MoveYTo(HiddenY, SlideTime);
        else card.Y = HiddenY;
    }

    IEnumerator<Wait> CountDown()
    {
        card.MoveYTo(ShownY, SlideTime).With(Ease.OutBack);
        for (var left = Seconds; left > 0; left--)
        {
            count.Text = $"{left}";
            yield return Wait.Seconds(1);
        }
    }
}
