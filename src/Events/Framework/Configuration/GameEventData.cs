namespace Trillium.Events;

/// <summary>One entry in the list of events: which event it is, and the name of the setting that tells when and how it runs.
/// An event may have several.</summary>
public sealed record GameEventData(string? Key, string? Type);
