using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Offers coins for a video to a player who comes from the shop, once a run.</summary>
public sealed class StateFreeCoins : PopUp
{
    const int Coins = 100;

    public StateFreeCoins() => Children =
    [
        new Rays { Y = 760 },
        Panel = new Panel("Free coins", Look.Honey)
        {
            Y = 900, Size = new(900, 980), OnClose = Close,
            Children =
            [
                new Image("icons/coins-pile") { Y = 370, Size = new(400, 350) },
                new Label($"+{Coins}", Look.Title(Look.Honey, 110)) { Y = 630 },
                new VideoButton("FREE") { Y = 805, OnClick = Watch },
            ],
        },
    ];

    void Watch() => RewardedVideo.Watch("FreeCoinPopup", wasWatched =>
    {
        if (!wasWatched) return;
        FreeCoinsButton.Videos.Use();
        var reward = Reward.Coins(Coins);
        reward.Grant("free coins");
        Close();
        Rewards.Show(reward);
    });
}
