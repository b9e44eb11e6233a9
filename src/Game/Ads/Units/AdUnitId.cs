namespace Trillium.Ads;

/// <summary>Identifies an ad unit: by name in the game's settings, by id in the ad network.</summary>
sealed record AdUnitId(string Name, string Id);
