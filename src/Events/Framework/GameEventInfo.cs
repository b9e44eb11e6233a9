namespace Trillium.Events;

/// <summary>Who an event is.</summary>
/// <param name="Id">Its name in the list of events and in what is stored; it never changes.</param>
/// <param name="Name">For the player.</param>
public sealed record GameEventInfo(string Id, string Name);
