using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Popup that offers coins for watching a video.</summary>
public sealed class StateFreeCoins : PopUp
{
    public const string Id = "StateFreeCoins";

    const int CoinCount = 100;

    public StateFreeCoins() => Children =
    [
        new Rays { Y = 560 },
        Panel = new Panel("Free Coins", Look.Honey)
        {
            Y = 1080, Size = new(900, 680), OnClose = Close, Hero = new Image("icons/coin-pot") { Size = new(560, 538) },
            Children =
            [
                new Label($"+{NumberLabel.GroupThousands(CoinCount)}", Look.Title(Look.Honey, 120)) { Y = 320 },
                new VideoButton("FREE") { Y = 510, IsHiddenUntilReady = true, OnClick = Watch },
            ],
        },
    ];

    void Watch()
    {
        var reward = Reward.Coins(CoinCount);
        VideoCoins.Watch("FreeCoinPopup", [reward], () =>
        {
            Close();
            Rewards.Show(reward);
        });
    }
}
