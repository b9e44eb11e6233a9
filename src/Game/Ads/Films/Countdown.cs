using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Shows the remaining seconds of a film, as a number inside a circular progress bar.</summary>
sealed class Countdown : Box
{
    readonly Gauge ring;
    readonly Label secondsLabel;

    public Countdown() : base("countdown")
    {
        Size = new(112, 112);
        Children =
        [
            new SoftShadow(),
            new Skin("films/countdown#plate"),
            ring = new("films/countdown#ring", Reveal.Clockwise) { Anchor = Anchor.Fill, Size = default },
            secondsLabel = new("", Look.OutlinedText with { Size = 50 }) { Anchor = Anchor.Fill },
        ];
    }

    public float SecondsLeft
    {
        set
        {
            ring.Progress = value / Film.Length;
            secondsLabel.Text = $"{MathF.Ceiling(value)}";
        }
    }
}
