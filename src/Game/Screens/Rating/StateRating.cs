using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Popup that asks for a rating in the store.</summary>
public sealed class StateRating : PopUp
{
    public const string Id = "Rating";

    public StateRating() => Children =
    [
        Panel = new Panel("Do You Like It Here?")
        {
            Y = 1060, Size = new(900, 760), OnClose = Close, Hero = new PanelAnimal(Scenery.Find("blossom")),
            Children =
            [
                new Label("A few stars from you\nmake the garden bloom", Look.Text with { Size = 46 }) { Y = 360 },
                new PushButton("RATE", Look.Honey) { Y = 555, Size = new(530, 194), Icon = "kit/star", OnClick = Rate },
            ],
        },
    ];

    void Rate()
    {
        RatingController.RequestReview();
        Close();
    }
}
