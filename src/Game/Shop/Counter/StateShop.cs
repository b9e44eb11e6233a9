using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>The shop as a popup, for example when the player does not have enough coins for something.</summary>
public sealed class StateShop : PopUp
{
    public const string Id = "Shop";

    readonly ShopNode shop;

    public StateShop() => Children = [shop = new(heightBelow: 1000), new CloseButton { Position = new(457, 84), OnClick = Close }];

    public override void OnEnter(bool isAnimated)
    {
        shop.Open(showsAll: false);
        base.OnEnter(isAnimated);
    }
}
