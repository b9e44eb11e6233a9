namespace Trillium.Shop;

/// <summary>What a kind of players finds in the shop, by the names that the settings have for it.</summary>
/// <param name="Default">What is seen when the shop opens over a screen.</param>
/// <param name="More">All there is.</param>
public sealed record Audience(string AudienceType, string[]? Default, string[]? More);
