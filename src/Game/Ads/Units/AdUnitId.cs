namespace Trillium.Ads;

/// <summary>An ad unit of the network, and the name that the settings call it by.</summary>
sealed record AdUnitId(string Name, string Id);
