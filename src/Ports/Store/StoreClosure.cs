namespace Trillium.Ports;

/// <summary>Why a store is closed: a short text for its buttons, and an explanation for players who press one.</summary>
/// <param name="OpensIn">Null if unknown.</param>
public sealed record StoreClosed(string ButtonText, string Reason, TimeSpan? OpensIn = null);
