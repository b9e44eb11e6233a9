using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Gives a player who has run out of a booster a few more.</summary>
public sealed class BoosterGift : GameState
{
    const int Amount = 3;

    public BoosterGift(PUSettings settings) => Children =
    [
        Panel = new Panel(settings.Title)
        {
            Y = 900, Size = new(860, 1010), OnClose = StateManager.I.ExitPopUp,
            Children =
            [
                new Rays { Y = 450, Zoom = 0.42f },
                new Image(settings.Icon) { Y = 420, Size = new(250, 250) },
                new Label($"x{Amount}", Look.Title(Look.Honey, 84)) { Position = new(140, 510) },
                new Label(settings.Description, Look.Text) { Y = 655, Size = new(700, 0), Wraps = true },
                new PushButton("TAKE", Look.Leaf) { Y = 830, Size = new(460, 169), OnClick = () => Take(settings.Booster) },
            ],
        },
    ];

    public override void OnKeyBack() => StateManager.I.ExitPopUp();

    static void Take(BoosterType booster)
    {
        booster.Increase(Amount);
        StateManager.I.ExitPopUp();
    }
}
