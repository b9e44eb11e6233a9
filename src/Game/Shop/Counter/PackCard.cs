using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Card in the shop for a pack with a single reward, or for "No Ads".</summary>
public sealed class PackCard : ShopCard
{
    public PackCard(Pack pack, Action<Box, IReadOnlyList<Reward>> onObtained) : base(pack.Name, SmallWidth)
    {
        var picture = Add(new Box { Y = 92, Size = new(176, 136), Children = [new Icon(pack.Picture)] });
        Add(new Label(pack.Content is [var reward, ..] ? reward.Amount : pack.Title, Look.Title(Look.Honey, 58))
        {
            Y = 194, Size = new(290, 70), ShrinksToFit = true,
        });
        Add(new PackButton(pack, isInShop: true) { Y = 274, Size = new(276, 94), OnObtained = rewards => onObtained(picture, rewards) });
    }
}
