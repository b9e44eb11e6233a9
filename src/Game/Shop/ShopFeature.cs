using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Adds the shop's tab to the home screen.</summary>
public sealed class ShopFeature : Feature
{
    public override HomeTab Tab => new(TabType.Shop, () => new ShopPage());
}
