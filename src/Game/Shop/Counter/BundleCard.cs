using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Card of a pack with several rewards.</summary>
public sealed class BundleCard : ShopCard
{
    const float Middle = 164;

    public BundleCard(Pack pack, Action<Box, IReadOnlyList<Reward>> onObtained) : base(pack.Name, WideWidth)
    {
        var others = pack.Content.Where(reward => !IsCoins(reward)).ToArray();
        var picture = Add(new Box { Position = new(-156, 162), Size = new(316, 272), Children = [new Icon(pack.Picture)] });
        Add(CreateCoins(pack, 76, Look.Title(Look.Honey, 62))).Position = new(Middle, 68);
        Add(new Row
        {
            Position = new(Middle, 164), Gap = others.Length > 2 ? 0 : 26,
            Children = [.. others.Select(reward => new RewardView(reward) { Size = others.Length > 2 ? new(78, 78) : new(94, 94) })],
        });
        Add(new PackButton(pack, isInShop: true)
        {
            Position = new(Middle, 274), Size = new(296, 94), OnObtained = rewards => onObtained(picture, rewards),
        });
    }
}
