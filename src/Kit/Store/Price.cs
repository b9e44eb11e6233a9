namespace Trillium.Kit;

/// <summary>Something that was bought: the store's own name of it, and what was paid in which currency.</summary>
public sealed record Price(string ProductId, float ProductPrice, string CurrencyCode);
