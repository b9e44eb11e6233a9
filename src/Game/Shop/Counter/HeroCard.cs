using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>The one pack that is looked at first: the special offer, or else the best basket.</summary>
public sealed class HeroCard : Box
{
    const float Middle = 229;

    public HeroCard(Pack pack, Action<Box, IReadOnlyList<Reward>> obtained) : base(pack.Name)
    {
        Size = new(ShopCard.Whole, 472);
        var others = pack.Content.Where(reward => !ShopCard.IsCoins(reward)).ToArray();
        Children =
        [
            new SoftShadow(),
            new Skin("shop/hero"),
            new Box { Position = new(-244, 232), Size = new(444, 376), Children = [new Icon(pack.Picture)] },
            new Row
            {
                Position = new(Middle, others.Length > 0 ? 144 : 160), Upright = true, Gap = others.Length > 0 ? 0 : 14,
                Children =
                [
                    .. pack.RemovesAds ? new[] { new Label("No more ads", Look.Title(Look.Berry, 68)) { Size = new(440, 88), Shrinks = true } } : [],
                    others.Length > 0 ? ShopCard.CoinsOf(pack, 84, Look.Title(Look.Honey, 74)) : ShopCard.CoinsOf(pack, 96, Look.Title(Look.Honey, 88)),
                    new Row { Gap = 8, Children = [.. others.Select(reward => new RewardView(reward) { Size = new(98, 98) })] },
                ],
            },
            new PackButton(pack, Look.Honey, isInShop: true)
            {
                Position = new(Middle, 346), Size = new(438, 160), Obtained = what => obtained(this, what),
            },
        ];
        if (!pack.IsSpecial) return;
        Label timeLeft;
        Add(new Skin("kit/label")
        {
            Anchor = Anchor.Top, Position = new(-232, 2), Size = new(424, 66),
            Children =
            [
                new Image("icons/clock") { Anchor = Anchor.Left, X = 42, Size = new(50, 50) },
                timeLeft = new("", Look.Tag with { Size = 32 }) { Anchor = Anchor.Fill, X = 26, Size = new(-100, 0), Shrinks = true },
            ],
        });
        ShowTime();
        Scope.Every(1, ShowTime);

        void ShowTime() => timeLeft.Text = $"{pack.Title}  {SpecialOfferController.TimeLeft}";
    }
}
