namespace Trillium.Events;

/// <summary>Entry in the list of live events. Type is the event's ID, Key the name of the setting with its configuration.</summary>
public sealed record GameEventData(string? Key, string? Type);
