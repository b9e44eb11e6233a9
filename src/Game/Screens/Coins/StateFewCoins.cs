using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Stands in for the shop as long as there is none: something costs more coins than the player has.</summary>
public sealed class StateFewCoins : PopUp
{
    readonly CoinCounter coins;

    public StateFewCoins() => Children =
    [
        Panel = new Panel("Not enough coins", Look.Honey)
        {
            Y = 900, Size = new(900, 960), OnClose = Close,
            Children =
            [
                new Image("icons/coins-few") { Y = 370, Size = new(320, 280) },
                new Label("The shop is still closed,\nbut there is something to watch.", Look.Text) { Y = 600 },
                new FreeCoinsButton(coins = new() { Position = new(-365, 78) }) { Y = 770, Size = new(530, 194) },
            ],
        },
        coins,
    ];

    public override void OnEnter(bool isAnimated)
    {
        coins.Refresh();
        base.OnEnter(isAnimated);
    }
}
