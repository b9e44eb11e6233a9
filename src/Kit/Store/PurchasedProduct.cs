namespace Trillium.Kit;

/// <param name="ProductId">Id of the product in the store.</param>
/// <param name="CurrencyCode">"XXX" if nothing had to be paid.</param>
public sealed record PurchasedProduct(string ProductId, float ProductPrice = 0, string CurrencyCode = "");
