using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Tells the player how to remove the banner for good.</summary>
sealed class StateCloseAds : PopUp
{
    public const string Id = "CloseAds";

    public StateCloseAds() => Children =
    [
        Panel = new Card
        {
            Y = 940, Size = new(860, 820),
            Children =
            [
                new Image("icons/no-ads") { Y = 180, Size = new(230, 230) },
                new Label("These flowers are an ad.\nWith <color=#C22040>No Ads</color>, they stay away.", Look.Text with { Size = 44 })
                {
                    Y = 412, Size = new(720, 220), Wraps = true,
                },
                new PushButton("GOT IT", Look.Honey) { Y = 660, Size = new(440, 164), OnClick = Close },
            ],
        },
    ];

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        AdsManager.I.HideBanner();
    }

    public override void OnExit(bool isAnimated)
    {
        base.OnExit(isAnimated);
        AdsManager.I.ShowBanner();
    }
}
