namespace Trillium.Events;

/// <summary>A participant in a live event: the player or an opponent.</summary>
/// <param name="Country">Code of the country.</param>
public sealed record GameEventUser(string DisplayName, string Country);
