using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>Repetition of an event: seasons, each followed by a pause.</summary>
/// <param name="Type">Unit of both lengths.</param>
/// <param name="Value">The length of a season.</param>
/// <param name="Delay">The length of the pause after a season.</param>
public sealed record EventLoopConfig(
    [property: JsonRequired, JsonConverter(typeof(JsonStringEnumConverter<EventLoopType>))] EventLoopType Type, int Value = -1, int Delay = -1)
{
    /// <summary>Upper limit for both lengths, in any unit.</summary>
    public const int MaxLength = 10_000;

    public bool IsValid => Type == EventLoopType.None || Value is >= 1 and <= MaxLength && Delay is >= 0 and <= MaxLength;

    /// <summary>Length of a season together with its pause.</summary>
    internal int CycleLength => Value + Delay;
}
