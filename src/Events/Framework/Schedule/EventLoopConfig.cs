using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>How an event repeats: seasons of one length, each followed by a pause.</summary>
public sealed class EventLoopConfig
{
    /// <summary>More of any unit than anybody plays.</summary>
    const int Longest = 10_000;

    [JsonRequired, JsonConverter(typeof(JsonStringEnumConverter<EventLoopType>))]
    public EventLoopType Type { get; init; }

    /// <summary>The length of a season, in units of the type.</summary>
    public int Value { get; init; } = -1;

    /// <summary>The length of the pause after it.</summary>
    public int Delay { get; init; } = -1;

    public bool IsValid => Type == EventLoopType.None || Value is >= 0 and <= Longest && Delay is >= 0 and <= Longest;

    /// <summary>From the beginning of a season to the beginning of the next.</summary>
    internal int Cycle => Value + Delay;
}
