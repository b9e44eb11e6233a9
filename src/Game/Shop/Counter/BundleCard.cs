using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>The large card of a pack that holds several things.</summary>
public sealed class BundleCard : Box
{
    static readonly TextStyle golden = Look.Title(Look.Berry, 82) with { Top = "#FFF3B0", Bottom = "#FFC23C" };

    public BundleCard(Pack pack, Action<Box, IReadOnlyList<Reward>> obtained) : base(pack.Name)
    {
        Size = new(1000, 362);
        var content = pack.Content;
        Reward[] others = [.. content.Where(reward => !IsCoins(reward))];
        Children =
        [
            new SoftShadow(),
            new Skin("kit/cell-berry"),
            new Box
            {
                Anchor = Anchor.Fill, Size = new(-42, -58), Y = -8, Clips = true,
                Children = [new Image("effects/rays") { Position = new(-268, 170), Size = new(800, 800), Tint = "#FFF0B8", Alpha = 0.35f }],
            },
            // Over a special one stands a label.
            new Box
            {
                Position = new(-266, pack.IsSpecial ? 186 : 152), Size = new(430, pack.IsSpecial ? 296 : 356),
                Children = [new Icon(pack.Picture)],
            },
            new Row
            {
                Position = new(222, 60), Gap = 12,
                Children =
                [
                    .. content.Where(IsCoins).SelectMany<Reward, Box>(coins =>
                    [
                        new Image("kit/coin") { Size = new(92, 92) },
                        new Label(Number.Group(coins.Quantity), golden) { Hugs = true },
                    ]),
                ],
            },
            new Row
            {
                Position = new(222, 154), Gap = 20,
                Children =
                [
                    .. others.Select(reward => new RewardView(reward) { Size = others.Length > 2 ? new(88, 88) : new(108, 108) }),
                    .. pack.RemovesAds ? new[] { new Label("No more ads", Look.LightText with { Size = 46 }) { Hugs = true } } : [],
                ],
            },
            new PackButton(pack, Look.Honey, isInShop: true)
            {
                Position = new(222, 274), Size = new(485, 112), Obtained = what => obtained(this, what),
            },
        ];
        if (!pack.IsSpecial) return;
        Label timeLeft;
        Add(new Skin("kit/label")
        {
            Anchor = Anchor.Top, Position = new(-266, 4), Size = new(430, 62),
            Children = [timeLeft = new("", Look.Tag with { Size = 34 }) { Anchor = Anchor.Fill, Size = new(-40, 0), Shrinks = true }],
        });
        ShowTime();
        Scope.Every(1, ShowTime);

        void ShowTime() => timeLeft.Text = $"{pack.Title}  {SpecialOfferController.TimeLeft}";
    }

    static bool IsCoins(Reward reward) => reward.Kind == Rewards.I.Coins;
}
