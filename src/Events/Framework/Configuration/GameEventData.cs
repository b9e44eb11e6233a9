using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>Entry in the list of live events. Type is the event's ID, Key the name of the setting with its configuration.</summary>
public sealed record GameEventData([property: JsonRequired] string Key, [property: JsonRequired] string Type);
