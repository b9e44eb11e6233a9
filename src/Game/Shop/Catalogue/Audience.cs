namespace Trillium.Shop;

/// <summary>Shop entries for a group of players, by the names used in the settings.</summary>
/// <param name="Default">Entries shown first when the shop opens as a popup.</param>
/// <param name="More">All entries.</param>
public sealed record Audience(string AudienceType, string[]? Default, string[]? More);
