namespace Trillium.Kit;

/// <summary>A feature's row in the shop. It opens the feature, which sells its items itself.</summary>
public sealed record ShopRow(string CatalogueName, string Title, HomeButton Button);
