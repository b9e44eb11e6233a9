using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>How an event repeats: seasons of one length, each followed by a pause.</summary>
/// <param name="Type">What the lengths are counted in.</param>
/// <param name="Value">The length of a season.</param>
/// <param name="Delay">The length of the pause after it.</param>
public sealed record EventLoopConfig(
    [property: JsonRequired, JsonConverter(typeof(JsonStringEnumConverter<EventLoopType>))] EventLoopType Type, int Value = -1, int Delay = -1)
{
    /// <summary>More of any unit than anybody plays.</summary>
    const int Longest = 10_000;

    public bool IsValid => Type == EventLoopType.None || Value is >= 0 and <= Longest && Delay is >= 0 and <= Longest;

    /// <summary>From the beginning of a season to the beginning of the next.</summary>
    internal int Cycle => Value + Delay;
}
