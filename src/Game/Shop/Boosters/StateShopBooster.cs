using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Tracking;

namespace Trillium.Shop;

/// <summary>Popup that sells three boosters of a kind when the player has none left.</summary>
public sealed class StateShopBooster : PopUp
{
    readonly IPurchasableBooster booster;
    readonly CoinCounter coinCounter;
    readonly PushButton buyButton;

    public StateShopBooster(IPurchasableBooster booster)
    {
        this.booster = booster;
        buyButton = new(NumberLabel.GroupThousands(booster.Offer.Price), Look.Honey)
        {
            Size = new(400, 168), Icon = "icons/coin-on-white", OnClick = Buy,
        };
        var look = booster.GetLook(isOnTable: Game.Current.Find<Gameplay>() is { IsMainMode: false });
        var animation = look.CreateAnimation();
        animation.Y = 540;
        Children =
        [
            Panel = new Panel(look.Title)
            {
                Y = 950, Size = new(960, 1460), OnClose = Close,
                Children =
                [
                    animation,
                    new Label(look.Description, Look.Text with { Size = 46 }) { Y = 934, Size = new(720, 130), Wraps = true },
                    new Row
                    {
                        Y = 1160, Gap = 26,
                        Children = [.. CreateOptions()],
                    },
                ],
            },
            coinCounter = new() { Position = new(-365, 78), OnPlusClicked = OpenShop },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        Refresh();
        base.OnEnter(isAnimated);
    }

    /// <summary>Updates the coins, because the player may have got some in the shop.</summary>
    public override void OnAppearAfterDismissHigherState() => Refresh();

    /// <summary>Creates the button for buying and, if the booster can be earned with a video, one for that.</summary>
    IEnumerable<Box> CreateOptions()
    {
        if (booster is BoosterType { Offer.Placement: { } placement } levelBooster)
            yield return CreateOption(1, new VideoButton("FREE")
            {
                Colors = Look.Leaf, Size = new(370, 168), OnClick = () => Watch(levelBooster, placement),
            });
        yield return CreateOption(BoosterOffer.Amount, buyButton);
    }

    /// <summary>Places the number of boosters above a button.</summary>
    static Row CreateOption(int amount, PushButton button) => new()
    {
        IsVertical = true, Gap = 2,
        Children = [new Label($"+{amount}", Look.Title(Look.Berry, 84)) { Size = new(200, 92) }, button],
    };

    static void OpenShop() => StateManager.I.LoadPopup(StateShop.Id);

    void Refresh() => buyButton.Colors = Stock.Coins.Count >= booster.Offer.Price ? Look.Honey : Look.Petal;

    void Buy()
    {
        if (!Stock.Coins.TryTake(booster.Offer.Price, booster.Offer.Reason))
        {
            OpenShop();
            return;
        }
        buyButton.Interactable = false;
        booster.Stock.Change(BoosterOffer.Amount, "bought");
        TrackingManager.I.TrackEvent(booster.Offer.Event);
        Run(ShowPayment());
    }

    IEnumerator<Wait> ShowPayment()
    {
        yield return Wait.For(coinCounter.CountDown());
        Close();
    }

    /// <summary>Grants a booster for watching a video, and uses it at once if it has an effect now.</summary>
    void Watch(BoosterType levelBooster, string placement) => RewardedVideo.Watch(placement, wasWatched =>
    {
        if (!wasWatched) return;
        Close();
        levelBooster.Stock.Change(1, "video in a level");
        Gameplay.I.Mode.OnBoosterEarned(levelBooster.Reward);
    });
}
