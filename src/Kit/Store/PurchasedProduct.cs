namespace Trillium.Kit;

/// <param name="ProductId">Id of the product in the store.</param>
/// <param name="CurrencyCode">Empty if the price is unknown.</param>
public sealed record PurchasedProduct(string ProductId, float ProductPrice = 0, string CurrencyCode = "");
