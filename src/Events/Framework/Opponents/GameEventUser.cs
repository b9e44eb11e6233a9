namespace Trillium.Events;

/// <summary>Somebody who takes part in an event.</summary>
/// <param name="Country">The country's code.</param>
public sealed record GameEventUser(string DisplayName, string Country);
