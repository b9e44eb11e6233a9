using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>The shop as a tab of the home screen.</summary>
public sealed class ShopPage : HomePage
{
    readonly ShopNode shop;

    public ShopPage() : base("Shop") => Children = [shop = new(coveredHeight: 200)];

    public override int? NewContentLevel => 10;

    public override void PrepareContent() => WillPresent();
    public override void WillPresent() => shop.Open(showsAll: true);
}
