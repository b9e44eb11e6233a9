namespace Trillium.Kit;

/// <summary>A feature's line in the shop: it leads through its door to what the feature sells itself.</summary>
/// <param name="Entry">How the lists of the shop's catalogue name it.</param>
public sealed record ShopLine(string Entry, string Title, HomeDoor Door);
