using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>A point on the way through the week.</summary>
/// <param name="Mission">How many ladybirds it asks for, after the point before it.</param>
/// <param name="Reward">How much of the reward it pays.</param>
/// <param name="Type">The reward's code.</param>
public readonly record struct CheckPointData(int Mission, int Reward, string Type)
{
    [JsonIgnore] public RewardData Pays => new(Type, Reward);
}
