using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>The gardener's cart.</summary>
public sealed class ShopFeature : Feature
{
    public override HomeTab Tab => new(TabType.Shop, () => new ShopPage());
}
