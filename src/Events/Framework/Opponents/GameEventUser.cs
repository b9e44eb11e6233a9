namespace Trillium.Events;

/// <summary>A participant in a live event: the player or an opponent.</summary>
/// <param name="Country">Country code such as "FR", or "OTH" for other regions.</param>
public sealed record GameEventUser(string DisplayName, string Country);
