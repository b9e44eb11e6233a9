namespace Trillium.Kit;

/// <param name="ProductId">The store's own name of it.</param>
/// <param name="CurrencyCode">Empty for what was bought before prices were written down.</param>
public sealed record PurchasedProduct(string ProductId, float ProductPrice = 0, string CurrencyCode = "");
