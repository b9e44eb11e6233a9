using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Tracking;

namespace Trillium.Shop;

/// <summary>Sells a booster that has run out in the middle of a level: three for coins, or one for a video.</summary>
public sealed class StateShopBooster : PopUp
{
    readonly BoosterOffer offer;
    readonly CoinCounter coins;
    readonly PushButton buy;

    public StateShopBooster(BoosterOffer offer)
    {
        this.offer = offer;
        var booster = offer.Booster;
        Children =
        [
            Panel = new Panel(booster.Title)
            {
                Y = 950, Size = new(960, 1380), OnClose = Close,
                Children =
                [
                    new BoosterStage(booster) { Y = 550 },
                    new Label($"+{BoosterOffer.Amount}", Look.Title(Look.Honey, 150)) { Position = new(290, 800) },
                    new Label(booster.Description, Look.Text with { Size = 46 }) { Y = 975, Size = new(720, 130), Wraps = true },
                    new Row
                    {
                        Y = 1180, Gap = 26,
                        Children =
                        [
                            new VideoButton("FREE") { Family = Look.Leaf, Size = new(360, 152), OnClick = Watch },
                            buy = new(Number.Group(offer.Price), Look.Honey) { Size = new(420, 176), Icon = "icons/coin-on-white", OnClick = Buy },
                        ],
                    },
                ],
            },
            coins = new() { Position = new(-365, 78), OnPlus = OpenShop },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        Refresh();
        base.OnEnter(isAnimated);
    }

    /// <summary>The shop may have been here.</summary>
    public override void OnAppearAfterDismissHigherState() => Refresh();

    static void OpenShop() => StateManager.I.LoadPopup("Shop");

    void Refresh()
    {
        coins.Refresh();
        buy.Family = Stock.Coins.Count >= offer.Price ? Look.Honey : Look.Petal;
    }

    void Buy()
    {
        if (!Stock.Coins.TryTake(offer.Price, offer.Reason))
        {
            OpenShop();
            return;
        }
        offer.Booster.Stock.Change(BoosterOffer.Amount, "bought");
        TrackingManager.I.TrackEvent(offer.Event);
        coins.Number.CountTo(Stock.Coins.Count);
        var shield = StateManager.I.EnableShield();
        Scope.AfterReal(0.4f, () =>
        {
            shield.Dispose();
            Close();
        });
    }

    void Watch() => RewardedVideo.Watch(offer.Placement, wasWatched =>
    {
        if (!wasWatched) return;
        Close();
        MergeGameAdapter.I.AfterRewardAds(offer.Booster);
    });
}
