namespace Trillium.Kit;

/// <param name="ProductId">The store's own name of it.</param>
public sealed record PurchasedProduct(string ProductId);
