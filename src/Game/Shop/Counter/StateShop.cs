using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>The shop over another screen: something costs more coins than the player has.</summary>
public sealed class StateShop : PopUp
{
    public const string Id = "Shop";

    readonly ShopNode shop;

    public StateShop() => Children =
    [
        Panel = new Box("market")
        {
            Anchor = Anchor.Fill,
            Children = [shop = new(below: 0), new CloseButton { Position = new(457, 84), OnClick = Close }],
        },
    ];

    public override void OnEnter(bool isAnimated)
    {
        shop.Open(showsAll: false);
        base.OnEnter(isAnimated);
    }
}
