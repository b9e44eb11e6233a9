namespace Trillium.Ads;

/// <summary>The id of an ad unit in the network, and its name in the settings.</summary>
sealed record AdUnitId(string Name, string Id);
