using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>The special offer in a window of its own.</summary>
public sealed class StateSpecialOffer : PopUp
{
    readonly CoinCounter coins;

    public StateSpecialOffer()
    {
        var pack = SpecialOfferController.Offered;
        var size = pack.Content.Length > 1 ? 146 : 176;
        Label left;
        Children =
        [
            new Rays { Y = 760 },
            Panel = new Panel(pack.Title, Look.Berry)
            {
                Y = 920, Size = new(960, 1370), OnClose = Close,
                Children =
                [
                    new Box { Y = 560, Size = new(640, 480), Children = [new Icon(pack.Picture)] },
                    new Row
                    {
                        Y = 876, Gap = 22,
                        Children = [.. pack.Content.Select(reward => new RewardView(reward) { Size = new(size, size) })],
                    },
                    new Label(pack.RemovesAds ? "No more ads, for good" : "Once, for a good start", Look.Text with { Size = 46 }) { Y = 1016 },
                    new PackButton(pack, Look.Honey, isInShop: false) { Y = 1162, Size = new(560, 186), Obtained = Show },
                    new Skin("kit/label")
                    {
                        Anchor = Anchor.Top, Y = 256, Size = new(290, 66),
                        Children = [left = new("", Look.Tag with { Size = 38 }) { Anchor = Anchor.Center, Y = -2 }],
                    },
                ],
            },
            coins = new() { Position = new(-365, 78) },
        ];
        ShowTime();
        Scope.Every(1, ShowTime);

        void ShowTime() => left.Text = SpecialOfferController.TimeLeft;
    }

    public override void OnEnter(bool isAnimated)
    {
        SpecialOfferFeature.OnSeen();
        coins.Refresh();
        Sounds.I.Play("Game Bonus_2_Points");
        base.OnEnter(isAnimated);
    }

    void Show(IReadOnlyList<Reward> rewards)
    {
        Close();
        Rewards.Show([.. rewards]);
    }
}
