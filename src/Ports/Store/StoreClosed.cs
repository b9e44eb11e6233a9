namespace Trillium.Ports;

/// <summary>Why a store sells nothing now: a word for its buttons, and the whole of it for whoever presses one.</summary>
/// <param name="OpensIn">Null when nobody knows.</param>
public sealed record StoreClosed(string Word, string Reason, TimeSpan? OpensIn = null);
