using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Tells what has gone wrong, and in which file more can be found.</summary>
sealed class FailureCard : Card
{
    FailureCard(string text, string file, PushButton next)
    {
        (next.Y, Y, Size) = (390, 960, new(820, 560));
        Children =
        [
            new Label(text, Look.Text with { LineHeight = 1.4f }) { Y = 130 },
            new Label(file, Look.Text with { Size = 28 }) { Y = 230, Width = 660, Shrinks = true, IsPlain = true },
            next,
        ];
    }

    /// <summary>The game could not be built, which can be tried again.</summary>
    public static FailureCard Broken(Action again) =>
        new("Something is broken.<br>The log tells what it was.", Log.File?.Path ?? "", new("TRY AGAIN", Look.Honey) { OnClick = again });

    /// <summary>The player has to begin anew, or gets back what the cloud has.</summary>
    public static FailureCard Lost(string file, Action goOn) =>
        new("Your progress cannot be read.<br>The damaged file is kept here:", file, new("GO ON", Look.Honey) { OnClick = goOn });
}
