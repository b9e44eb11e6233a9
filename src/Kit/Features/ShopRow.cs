namespace Trillium.Kit;

/// <summary>A feature's row in the shop, shown where the shop's catalogue lists <paramref name="CatalogueEntry"/>. Its icon, status text and action
/// come from <paramref name="Button"/>.</summary>
public sealed record ShopRow(string CatalogueEntry, string Title, HomeButton Button);
