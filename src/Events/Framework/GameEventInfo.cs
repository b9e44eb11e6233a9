namespace Trillium.Events;

/// <summary>Identifies an event.</summary>
/// <param name="Id">Name of the event in the settings and in stored keys. It never changes.</param>
/// <param name="Name">Name shown to the player.</param>
public sealed record GameEventInfo(string Id, string Name);
