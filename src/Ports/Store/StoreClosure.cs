namespace Trillium.Ports;

/// <summary>Why a store is closed: a short text for its buttons, and an explanation for players who press one.</summary>
/// <param name="OpensIn">Time until the store opens; null if unknown.</param>
public sealed record StoreClosure(string ButtonText, string Reason, TimeSpan? OpensIn = null);
