namespace Trillium.Shop;

/// <summary>The names of the shop entries that a group of players sees. Part of the settings.</summary>
/// <param name="Default">Entries shown first when the shop opens as a popup; null if this setting does not define them.</param>
/// <param name="More">Entries shown in the shop's tab and by the button "MORE OFFERS"; null if this setting does not define them.</param>
public sealed record Audience(string AudienceType, string[]? Default, string[]? More);
