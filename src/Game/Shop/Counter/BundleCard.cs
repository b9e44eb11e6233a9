using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Card in the shop for a pack with several rewards.</summary>
public sealed class BundleCard : ShopCard
{
    const float ColumnX = 164;

    public BundleCard(Pack pack, Action<Box, IReadOnlyList<Reward>> onObtained) : base(pack.Name, WideWidth)
    {
        var otherRewards = pack.Content.Where(reward => !IsCoins(reward)).ToArray();
        var picture = Add(new Box { Position = new(-156, 162), Size = new(316, 272), Children = [new Icon(pack.Picture)] });
        Add(CreateCoins(pack, 76, Look.Title(Look.Honey, 62))).Position = new(ColumnX, 68);
        var (size, gap) = otherRewards.Length > 2 ? (78, 0) : (94, 26);
        Add(new RewardRow(otherRewards, size, gap) { Position = new(ColumnX, 164), Size = new(312, 94) });
        Add(new PackButton(pack, isInShop: true)
        {
            Position = new(ColumnX, 274), Size = new(296, 94), OnObtained = rewards => onObtained(picture, rewards),
        });
    }
}
