namespace Trillium.Kit;

/// <param name="ProductId">The store's own name of it.</param>
/// <param name="CurrencyCode">Empty where the price is not known.</param>
public sealed record PurchasedProduct(string ProductId, float ProductPrice = 0, string CurrencyCode = "");
