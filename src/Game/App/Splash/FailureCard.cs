using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Tells that the game could not be built, and offers to try again.</summary>
sealed class FailureCard : Card
{
    public FailureCard(Action again)
    {
        Y = 960;
        Size = new(820, 560);
        Children =
        [
            new Label("Something is broken.<br>The log tells what it was.", Look.Text with { LineHeight = 1.4f }) { Y = 130 },
            new Label(Log.File?.Path ?? "", Look.Text with { Size = 28 }) { Y = 230, Width = 660, Shrinks = true, IsPlain = true },
            new PushButton("TRY AGAIN", Look.Honey) { Y = 390, OnClick = again },
        ];
    }
}
