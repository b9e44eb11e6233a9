namespace Trillium.Kit;

/// <summary>A feature's row in the shop, shown where the shop's catalogue lists <paramref name="CatalogueEntry"/>.</summary>
public sealed record ShopRow(string CatalogueEntry, string Title, HomeButton Button);
