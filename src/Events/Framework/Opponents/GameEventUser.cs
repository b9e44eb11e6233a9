namespace Trillium.Events;

/// <summary>A participant of an event: the player or an opponent.</summary>
/// <param name="Country">The country's code.</param>
public sealed record GameEventUser(string DisplayName, string Country);
