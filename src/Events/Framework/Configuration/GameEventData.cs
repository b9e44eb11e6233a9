namespace Trillium.Events;

/// <summary>Entry in the list of live events. Type is the event's ID, Key the name of the setting that contains its schedule and rules. An event may
/// have several entries.</summary>
public sealed record GameEventData(string? Key, string? Type);
