using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>The small card of a pack that is one thing. Three stand in a line.</summary>
public sealed class PackCard : Box
{
    public PackCard(Pack pack, Action<Box, IReadOnlyList<Reward>> obtained) : base(pack.Name)
    {
        Size = new(320, 328);
        var figure = pack.Content is [var thing, ..] ? thing.Kind == Rewards.I.Coins ? Number.Group(thing.Quantity) : thing.Amount : pack.Title;
        Children =
        [
            new SoftShadow(),
            new Skin("kit/cell"),
            new Box { Y = 88, Size = new(170, 132), Children = [new Icon(pack.Picture)] },
            new Label(figure, Look.Title(Look.Honey, 58)) { Y = 194, Size = new(290, 70), Shrinks = true },
            new PackButton(pack, Look.Leaf, isInShop: true) { Y = 268, Size = new(264, 84), Obtained = what => obtained(this, what) },
        ];
    }
}
