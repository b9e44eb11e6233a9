using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Popup that sells a single pack: the special offer, or removing ads.</summary>
public sealed class StateSpecialOffer : PopUp
{
    readonly Pack pack;

    public StateSpecialOffer(Pack pack)
    {
        this.pack = pack;
        var rewardSize = pack.Content.Length > 1 ? 146 : 176;
        var pictureBox = pack.Content.Length > 0 ? new Box { Y = 560, Size = new(640, 480) } : new Box { Y = 640, Size = new(780, 600) };
        pictureBox.Add(new Icon(pack.Picture));
        Children =
        [
            new Rays { Y = 760 },
            Panel = new Panel(pack.Title, Look.Berry)
            {
                Y = 940, Size = new(960, 1470), OnClose = Close,
                Children =
                [
                    pictureBox,
                    new RewardRow(pack.Content, rewardSize, gap: 22) { Y = 876, Size = new(860, rewardSize) },
                    new Label(pack.RemovesAds ? "No more ads, for good" : "Coins and boosters in one pack", Look.Text with { Size = 46 })
                    {
                        Y = 1016,
                    },
                    new PackButton(pack, isInShop: false) { Y = 1162, Size = new(560, 186), ShowsTerms = true, OnObtained = CloseAndShowRewards },
                ],
            },
            new CoinCounter { Position = new(-365, 78) },
        ];
        if (pack.IsSpecial) Panel.Add(new TimeLeftSign(() => SpecialOfferController.TimeLeft) { Anchor = Anchor.Top, Y = 256 });
    }

    public override void OnEnter(bool isAnimated)
    {
        if (pack.IsSpecial) SpecialOfferFeature.OnSeen();
        Sounds.I.Play("Game Bonus_2_Points");
        base.OnEnter(isAnimated);
    }

    void CloseAndShowRewards(IReadOnlyList<Reward> rewards)
    {
        Close();
        if (rewards.Count > 0) Rewards.Show([.. rewards]);
    }
}
