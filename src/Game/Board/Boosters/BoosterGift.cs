using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Gives a player who has run out of a booster a few more.</summary>
public sealed class BoosterGift : PopUp
{
    const int Amount = 3;

    public BoosterGift(BoosterType booster) => Children =
    [
        Panel = new Panel(booster.Title)
        {
            Y = 900, Size = new(860, 1010), OnClose = Close,
            Children =
            [
                new Rays { Y = 450, Zoom = 0.42f },
                new Image(booster.Icon) { Y = 420, Size = new(250, 250) },
                new Label($"x{Amount}", Look.Title(Look.Honey, 84)) { Position = new(140, 510) },
                new Label(booster.Description, Look.Text) { Y = 655, Size = new(700, 0), Wraps = true },
                new PushButton("TAKE", Look.Leaf) { Y = 830, Size = new(460, 169), OnClick = () => Take(booster) },
            ],
        },
    ];

    void Take(BoosterType booster)
    {
        booster.Stock.Change(Amount, "gift");
        Close();
    }
}
