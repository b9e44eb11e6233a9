using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Large card at the top of the shop with the special offer, or else the first bundle.</summary>
public sealed class FeaturedPackCard : Box
{
    const float ColumnX = 229;

    public FeaturedPackCard(Pack pack, Action<Box, IReadOnlyList<Reward>> onObtained) : base(pack.Name)
    {
        Size = new(ShopCard.RowWidth, 472);
        var otherRewards = pack.Content.Where(reward => !ShopCard.IsCoins(reward)).ToArray();
        // Draw the coins larger if the pack contains no other rewards.
        var (y, gap, coinSize, textSize) = otherRewards.Length == 0 ? (160, 14, 96, 88) : (144, 0, 84, 74);
        Box picture;
        Children =
        [
            new SoftShadow(),
            new Skin("shop/hero"),
            picture = new() { Position = new(-244, 232), Size = new(444, 376), Children = [new Icon(pack.Picture)] },
            new Row
            {
                Position = new(ColumnX, y), IsVertical = true, Gap = gap,
                Children =
                [
                    .. pack.RemovesAds
                        ? new[] { new Label(Pack.RemoveAds.Title, Look.Title(Look.Sky, 76)) { Size = new(440, 88), ShrinksToFit = true } } : [],
                    ShopCard.CreateCoins(pack, coinSize, Look.Title(Look.Honey, textSize)),
                    new RewardRow(otherRewards, 98, gap: 8) { Size = new(438, otherRewards.Length > 0 ? 98 : 0) },
                ],
            },
            new PackButton(pack, isInShop: true)
            {
                Position = new(ColumnX, 346), Size = new(438, 160), OnObtained = rewards => onObtained(picture, rewards),
            },
        ];
        if (!pack.IsSpecial) return;
        Label timeLabel;
        Add(new Skin("kit/label")
        {
            Anchor = Anchor.Top, Position = new(-232, 2), Size = new(424, 66),
            Children =
            [
                new Image("icons/clock") { Anchor = Anchor.Left, X = 42, Size = new(50, 50) },
                timeLabel = new("", Look.SmallText with { Size = 32 }) { Anchor = Anchor.Fill, X = 26, Size = new(-100, 0), ShrinksToFit = true },
            ],
        });
        ShowTime();
        Scope.Every(1, ShowTime);

        void ShowTime() => timeLabel.Text = $"{pack.Title}  {SpecialOfferController.TimeLeft}";
    }
}
